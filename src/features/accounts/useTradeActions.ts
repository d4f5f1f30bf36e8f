import { router } from "expo-router";
import { useTranslation } from "@/i18n/i18n";
import type { ChainId } from "@/wallet/chains";
import type { ActionButtonProps } from "./ActionButton";

interface TradedToken {
  symbol: string;
  chainId: ChainId;
  /** The token's option on the send screen, such as "btc-base". */
  sendOption: string;
}

/** Buy, sell, send and lucky draw: the actions of bitcoin and of every stock. */
export function useTradeActions({ symbol, chainId, sendOption }: TradedToken): ActionButtonProps[] {
  const { t } = useTranslation("accountDetail");
  const swap = { token: symbol, chainId };
  return [
    {
      icon: "buy",
      label: t("buy"),
      onPress: () => router.push({ pathname: "/account/swap/buy", params: swap }),
    },
    {
      icon: "sell",
      label: t("sell"),
      onPress: () => router.push({ pathname: "/account/swap/sell", params: swap }),
    },
    {
      icon: "icSend",
      label: t("send"),
      onPress: () =>
        router.push({ pathname: "/account/send", params: { defaultToken: sendOption } }),
    },
    {
      icon: "icTicketBold",
      label: t("luckyDraw"),
      isDark: false,
      onPress: () => router.push({ pathname: "/luckydraw/create", params: { symbol, chainId } }),
    },
  ];
}
