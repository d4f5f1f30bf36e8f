import {
  div,
  floor,
  gt,
  isPositive,
  isStableCoin,
  parseTokenAmount,
  usdToTokenAmount,
  wholeNumberOf,
} from "@/i18n/format";
import type { BridgeInfo } from "@/features/transfers/bridge/bridgeInfo";
import type { TokenOption } from "@/features/transfers/tokens/tokenOptions";
import type { LuckyDrawSplitType, LuckyDrawType } from "../model";
import { formatPrizeAmount, type PrizeToken } from "../prize";
import { splitRedPackets, splitRedPacketsEqually } from "../redPackets/split";

/** The user's balance of the prize token on the draw's chain. */
export interface PrizeAsset extends PrizeToken {
  tokenAddress: string;
  balanceUsd: string | null;
}

/** The form at the moment Create is pressed. */
export interface DrawForm {
  /** In dollars. */
  amount: string;
  count: number;
  asset: PrizeAsset;
  drawType: LuckyDrawType;
  splitType: LuckyDrawSplitType;
  days: number;
  limitEntries: boolean;
  limitText: string;
  /** For developers: a scheduled draw starts after 15 minutes. */
  quickExpire: boolean;
}

export interface DraftRequest {
  count: number;
  tokenAddress: string;
  /** In whole tokens. */
  totalAmount: string;
  decimals: number;
  splitDecimals: number;
  tokenPriceUsd?: string | undefined;
  type: LuckyDrawType;
  splitType: LuckyDrawSplitType;
  startDelaySeconds?: number | undefined;
  maxJoinCount?: number | undefined;
}

/** The days typed into the Other field. What lies outside 1 to 30 becomes 1. */
export function typedDaysOf(text: string): number | undefined {
  if (text === "") return undefined;
  const days = wholeNumberOf(text) ?? 0;
  return days >= 1 && days <= 30 ? days : 1;
}

/** The pool in whole tokens; "0" without an amount or a price. */
export const prizePoolOf = (amount: string, asset: PrizeToken | null | undefined) =>
  asset?.priceUsd && isPositive(amount)
    ? formatPrizeAmount(usdToTokenAmount(amount, asset.priceUsd, asset.decimals), asset)
    : "0";

export const evenShareOf = (amount: string, count: number) =>
  count > 0 && isPositive(amount) ? floor(div(amount, count)) : "0.00";

export function draftRequestOf(form: DrawForm): DraftRequest {
  const { amount, count, asset, drawType, splitType } = form;
  return {
    count,
    tokenAddress: asset.tokenAddress,
    totalAmount: prizePoolOf(amount, asset),
    decimals: asset.decimals,
    splitDecimals: isStableCoin(asset.symbol) ? 2 : asset.decimals,
    tokenPriceUsd: asset.priceUsd ?? undefined,
    type: drawType,
    splitType,
    ...(drawType === "SCHEDULED" && {
      startDelaySeconds: form.quickExpire ? 900 : form.days * 86_400,
      maxJoinCount: form.limitEntries ? wholeNumberOf(form.limitText) : undefined,
    }),
  };
}

/** The shares in base units. */
export function splitPool(request: DraftRequest): string[] {
  const { totalAmount, count, decimals, splitDecimals, tokenPriceUsd } = request;
  const split = request.splitType === "RANDOM" ? splitRedPackets : splitRedPacketsEqually;
  return split(totalAmount, count, decimals, splitDecimals, tokenPriceUsd).map((share) =>
    parseTokenAmount(share, decimals),
  );
}

export interface PrizeParams {
  symbol?: string;
  chainId?: string;
}

/** The option that a route's parameters ask for. USDC with a chain means that chain's own, never "usd". */
export function findPreselected(options: TokenOption[], { symbol, chainId }: PrizeParams) {
  if (!symbol && !chainId) return undefined;
  return options.find(
    (option) =>
      (!symbol || option.symbol === symbol) &&
      (!chainId || option.chainId === chainId) &&
      (symbol !== "USDC" || (option.id === "usd") === !chainId),
  );
}

/** Whether the pool can be paid. A balance that could not be read is "unknown", not too low. */
export function fundsFor(
  amount: string,
  asset: PrizeAsset | null | undefined,
  bridge: BridgeInfo,
): "enough" | "insufficient" | "move" | "unknown" {
  if (!isPositive(amount)) return "enough";
  if (bridge.insufficientTotal) return "insufficient";
  if (bridge.needsBridge) return "move";
  if (bridge.isUnknown || !asset?.balanceUsd) return "unknown";
  return gt(amount, asset.balanceUsd) ? "insufficient" : "enough";
}
