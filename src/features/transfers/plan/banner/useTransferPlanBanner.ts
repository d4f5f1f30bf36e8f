import { useAtomValue } from "jotai";
import { useRouter, type Href } from "expo-router";
import { store } from "@/core/store";
import { useTranslation } from "@/i18n/i18n";
import {
  getCurrentStep,
  isClaimOutstanding,
  type TransferPlan,
  type TransferPlanContext,
  type TransferPlanStatus,
} from "../model";
import { useHeadPlan } from "../queries";
import { resumePlan } from "../sheet/useTransferPlan";
import { dismissedPlanIdAtom } from "../state";
import type { TransferPlanBannerStatus } from "./TransferPlanBannerItem";
import { useUnclaimedPlan } from "./unclaimedPlan";

/** Milliseconds until the screen that a press opens is there for the sheet to rise over. */
const untilScreen = 500;

const statuses: Partial<Record<string, TransferPlanBannerStatus>> = {
  PENDING: "in_progress",
  IN_PROGRESS: "in_progress",
  FAILED: "failed",
  EXPIRED: "failed",
  COMPLETED: "success",
} satisfies Record<TransferPlanStatus, TransferPlanBannerStatus>;

const chainNames: Partial<Record<string, string>> = {
  ETHEREUM: "Ethereum",
  BASE_MAINNET: "Base",
  BASE_SEPOLIA: "Base",
  SOLANA: "Solana",
  SOLANA_DEVNET: "Solana",
};
const getChainDisplayName = (chain: string) => chainNames[chain] ?? chain;

const stepTexts = {
  CCTP_BURN: "transferPlan.banner.movingTo",
  CCTP_ATTESTATION: "transferPlan.banner.arrivingOn",
  CCTP_CLAIM: "transferPlan.banner.claimOn",
} as const;

/** The screen that started a move, as the user left it. */
function screenOf({ type, params = {} }: TransferPlanContext): Href | undefined {
  const { originalChainId, chainId, token } = params;
  switch (type) {
    case "lucky_draw":
      return { pathname: "/luckydraw/create", params: { symbol: "USDC", chainId } };
    case "withdraw":
      return {
        pathname: "/account/wallet-send",
        params: { chainId: originalChainId, symbol: "USDC" },
      };
    case "swap":
      return { pathname: "/account/swap/buy", params: { token, chainId } };
    case "send":
      return { pathname: "/account/send", params: { chainId: originalChainId } };
    case "top-up":
      return "/card/top-up";
    default:
      return undefined;
  }
}

/**
 * Sums up the newest plan in one line, unless the user has dismissed it. A plan whose money waits to be
 * claimed comes before newer ones and can't be dismissed: the banner is the user's way back to it.
 */
export function useTransferPlanBanner() {
  const { t } = useTranslation();
  const router = useRouter();
  const { data: head, isLoading } = useHeadPlan();
  const unclaimed = useUnclaimedPlan();
  const dismissedPlanId = useAtomValue(dismissedPlanIdAtom, { store });

  function choose(): TransferPlan | null {
    if (!head || isClaimOutstanding(head)) return head ?? null;
    if (unclaimed) return unclaimed;
    // Until the device has told what was dismissed, nothing is shown that might have been.
    return dismissedPlanId === undefined || head.planId === dismissedPlanId ? null : head;
  }
  const plan = choose();
  const status = plan ? statuses[plan.status] : undefined;

  function textOf(shown: TransferPlan) {
    if (status === "failed") return t("transferPlan.banner.moveFailed");
    if (status === "success") return t("transferPlan.banner.moveSuccess");
    const step = getCurrentStep(shown)?.stepType ?? "CCTP_BURN";
    return t(stepTexts[step], { chain: getChainDisplayName(shown.destChain) });
  }

  function onPress() {
    if (!plan) return;
    const { planId, metadata } = plan;
    const screen = metadata.context && screenOf(metadata.context);
    if (screen) router.push(screen);
    setTimeout(() => resumePlan(planId), untilScreen);
  }

  return {
    show: plan !== null,
    status,
    text: plan && status ? textOf(plan) : "",
    plan,
    onPress,
    isLoading,
  };
}
