import { useNavigationContainerRef, useRouter } from "expo-router";
import type { Route } from "expo-router/react-navigation";
import { useCallback } from "react";
import { logger } from "@/core/logger";
import { withoutQueries } from "@/core/scrub";
import { openBrowserUntilClosed } from "@/device/browser";
import { i18n } from "@/i18n/i18n";
import { toastFailure } from "@/ui/toast/toastFailure";
import { useWalletAddresses } from "@/wallet/addresses";
import { isSolanaChainId } from "@/wallet/chains";
import type { OnramperIntent } from "../intents/model";
import { useGetPartnerContext, useInvalidateOnramperQueries } from "../intents/queries";
import { getOnramperTokenId, ONRAMPER_DEFAULT_CRYPTO } from "../tokens";
import {
  checkOnramperIntentAfterExit,
  navigateAfterOpenOnramper,
  type OnramperLaunchResult,
} from "./afterExit";
import {
  buildOfframpUrl,
  buildOnramperUrl,
  OFFRAMP_REDIRECT_URL,
  ONRAMPER_DEFAULT_FIAT,
} from "./urls";

interface OpenParams {
  chainId?: string | undefined;
  symbol?: string | undefined;
}

/** Notes the screen in front. The returned function tells whether the user is still there. */
function useScreenInFront() {
  const container = useNavigationContainerRef();
  return useCallback(() => {
    const keyInFront = () => (container.getCurrentRoute() as Route<string> | undefined)?.key;
    const noted = keyInFront();
    return () => keyInFront() === noted;
  }, [container]);
}

/**
 * Asks the backend for what one opening of the widget needs. Gives nothing until the wallet has
 * loaded, or if the user has gone on before the answer.
 */
function useWidgetSession(type: OnramperIntent["type"]) {
  const noteScreen = useScreenInFront();
  const { evmAddress, solanaAddress } = useWalletAddresses();
  const { mutateAsync, isPending } = useGetPartnerContext();
  const createSession = useCallback(
    async ({ chainId, symbol }: OpenParams) => {
      const address = chainId && isSolanaChainId(chainId) ? solanaAddress : evmAddress;
      if (!address) return undefined;
      const cryptoId =
        (chainId && symbol && getOnramperTokenId(symbol, chainId)) || ONRAMPER_DEFAULT_CRYPTO;
      const wallets = `${cryptoId}:${address}`;
      const isInFront = noteScreen();
      const { partnerContext, apiKey, signature } = await mutateAsync({ type, wallets });
      if (!isInFront()) return undefined;
      return { partnerContext, apiKey, signature: signature ?? "", wallets, cryptoId };
    },
    [evmAddress, solanaAddress, mutateAsync, type, noteScreen],
  );
  return { createSession, isLoading: isPending };
}

export function useOnramper() {
  const { createSession, isLoading } = useWidgetSession("BUY");
  const invalidate = useInvalidateOnramperQueries();
  const openOnramper = useCallback(
    async (params: OpenParams = {}): Promise<OnramperLaunchResult | undefined> => {
      const session = await createSession(params);
      if (!session) return undefined;
      const { partnerContext, cryptoId } = session;
      await openBrowserUntilClosed(
        buildOnramperUrl({
          ...session,
          mode: "buy",
          onlyCryptos: cryptoId,
          defaultFiat: ONRAMPER_DEFAULT_FIAT,
        }),
      );
      // Whatever the check says: its reply may be older than a payment made a moment ago.
      invalidate();
      if (!(await checkOnramperIntentAfterExit(partnerContext))) return undefined;
      return { partnerContext, presentation: "browser" };
    },
    [createSession, invalidate],
  );
  return { openOnramper, isLoading };
}

/** The sale goes on at the provider's return link, so nothing is checked when the widget closes. */
export function useOfframper() {
  const { createSession, isLoading } = useWidgetSession("SELL");
  const openOfframper = useCallback(
    async (params: OpenParams & { maxAvailableCrypto?: string | undefined } = {}) => {
      const session = await createSession(params);
      if (!session) return undefined;
      await openBrowserUntilClosed(
        buildOfframpUrl({
          ...session,
          sell_onlyCryptos: session.cryptoId,
          sell_maxAvailableCrypto: params.maxAvailableCrypto,
          offrampCashoutRedirectUrl: OFFRAMP_REDIRECT_URL,
        }),
      );
      return { partnerContext: session.partnerContext };
    },
    [createSession],
  );
  return { openOfframper, isLoading };
}

/** Tells the user that the widget couldn't be opened. */
export function reportWidgetFailure(error: unknown) {
  // The system's message may repeat the widget's URL, with its key and signature.
  logger.error("Failed to open Onramper", { error: withoutQueries(String(error)) });
  toastFailure(error, i18n.t("addMoney.onramper.loadFailed"));
}

/** Opens the buy widget, and afterwards the order if the user has placed one and hasn't gone on. */
export function useBuy() {
  const router = useRouter();
  const noteScreen = useScreenInFront();
  const { openOnramper, isLoading } = useOnramper();
  const buy = (params?: OpenParams) => {
    const isInFront = noteScreen();
    void openOnramper(params).then((result) => {
      if (result && isInFront()) navigateAfterOpenOnramper(router, result);
    }, reportWidgetFailure);
  };
  return { buy, isLoading };
}
