import {
  formatNumber,
  formatTokenAmount,
  parseTokenAmount,
  times,
  usdToTokenAmount,
} from "@/i18n/format";
import { amountOf, isBaseUnits } from "./figures";

/*
 * A prize tier holds base units and shows a text, in whole tokens or in dollars. Typing turns the
 * text into units. Every other change turns the units into a new text, so that staff never reads one
 * prize and sends another.
 */

export type RewardInputMode = "token" | "usd";

/** The part of an edited tier that both kinds of campaign share. */
export interface PrizeEdit {
  name: string;
  rankIndex: number;
  rewardAssetType: string;
  /** Empty, like the address, until the tier has a token. */
  chainType: string;
  rewardTokenAddress: string;
  /** What is sent: base units for a token, otherwise the figure as typed. */
  rewardAmount: string;
  rewardInputMode: RewardInputMode;
  rewardInputValue: string;
  /** True while the text that was typed last has not become the amount. */
  isInputRejected: boolean;
  /** Empty while the token is unknown. The decimals are a guess until then. */
  tokenSymbol: string;
  tokenDecimals: number;
  priceUsd: string | null;
}

export interface PrizeTokenInfo {
  tokenAddress: string;
  symbol: string;
  decimals: number;
  chainType: string;
  priceUsd: string | null;
}

export const emptyPrize = {
  chainType: "",
  rewardTokenAddress: "",
  rewardAmount: "",
  rewardInputMode: "token" as RewardInputMode,
  rewardInputValue: "",
  isInputRejected: false,
  tokenSymbol: "",
  tokenDecimals: 6,
  priceUsd: null as string | null,
};

export const isTokenTier = ({ rewardAssetType }: { rewardAssetType: string }) =>
  rewardAssetType === "TOKEN";

export const findFirstTokenTier = <Tier extends { rewardAssetType: string }>(tiers: Tier[]) =>
  tiers.find(isTokenTier);

export const formatRewardInputValue = (amount: string, decimals: number) =>
  isBaseUnits(amount) ? formatTokenAmount(amount, decimals) : "0";

/** With a guess of its decimals, half a bitcoin would be saved as a hundredth of that. */
const lacksDecimals = ({ rewardTokenAddress, tokenSymbol }: PrizeEdit) =>
  rewardTokenAddress !== "" && tokenSymbol === "";

function textOf(tier: PrizeEdit) {
  const { rewardAmount, rewardInputMode, tokenDecimals, priceUsd } = tier;
  if (lacksDecimals(tier)) return "";
  const tokens = formatRewardInputValue(rewardAmount, tokenDecimals);
  if (rewardInputMode === "token") return tokens;
  return priceUsd
    ? formatNumber(times(tokens, priceUsd), { precision: 2, trimTrailingZeros: true })
    : "";
}

/** Makes a token tier's text anew from its units. A figure that is no number of units is dropped. */
export function showAmount<Tier extends PrizeEdit>(tier: Tier): Tier {
  if (!isTokenTier(tier)) return tier;
  const shown = isBaseUnits(tier.rewardAmount)
    ? { rewardInputValue: textOf(tier) }
    : { rewardAmount: "", rewardInputValue: "" };
  return { ...tier, ...shown, isInputRejected: false };
}

function unitsOf(text: string, tier: PrizeEdit) {
  const { rewardInputMode, tokenDecimals, priceUsd } = tier;
  const amount = amountOf(text);
  if (amount === null || lacksDecimals(tier)) return null;
  if (rewardInputMode === "token") return parseTokenAmount(amount, tokenDecimals);
  return priceUsd ? usdToTokenAmount(amount, priceUsd, tokenDecimals) : null;
}

export function handleInputValueChange<Tier extends PrizeEdit>(tier: Tier, text: string): Tier {
  const units = isTokenTier(tier) ? unitsOf(text, tier) : text;
  return {
    ...tier,
    rewardInputValue: text,
    rewardAmount: units ?? tier.rewardAmount,
    isInputRejected: units === null,
  };
}

export const handleModeChange = <Tier extends PrizeEdit>(
  tier: Tier,
  rewardInputMode: RewardInputMode,
) => showAmount({ ...tier, rewardInputMode });

const withToken = <Tier extends PrizeEdit>(tier: Tier, token: PrizeTokenInfo): Tier => ({
  ...tier,
  chainType: token.chainType,
  rewardTokenAddress: token.tokenAddress,
  tokenSymbol: token.symbol,
  tokenDecimals: token.decimals,
  priceUsd: token.priceUsd,
});

/** Turns a tier of points or entries into a token tier. Its figure then counts as base units. */
export const toTokenTier = <Tier extends PrizeEdit>(
  tier: Tier,
  token: PrizeTokenInfo | null | undefined,
): Tier =>
  showAmount({
    ...(token ? withToken(tier, token) : tier),
    rewardAssetType: "TOKEN",
    rewardInputMode: "token",
  });

const paysIn = (tier: PrizeEdit, token: PrizeTokenInfo) =>
  tier.chainType === token.chainType &&
  tier.rewardTokenAddress.toLowerCase() === token.tokenAddress.toLowerCase();

/** The units stay, unless dollars were typed: those are converted at the new token's price. */
function changeToken<Tier extends PrizeEdit>(tier: Tier, token: PrizeTokenInfo): Tier {
  const changed = withToken(tier, token);
  if (!token.priceUsd) return showAmount({ ...changed, rewardInputMode: "token" });
  const keepsDollars = tier.rewardInputMode === "usd" && amountOf(tier.rewardInputValue) !== null;
  return keepsDollars
    ? handleInputValueChange(changed, tier.rewardInputValue)
    : showAmount(changed);
}

/** Points the token tiers at one token. Tiers that already pay in it stay the same objects. */
export const updateTokenPrizeTiers = <Tier extends PrizeEdit>(
  tiers: Tier[],
  token: PrizeTokenInfo,
) =>
  tiers.map((tier) =>
    isTokenTier(tier) && !paysIn(tier, token) ? changeToken(tier, token) : tier,
  );

/** Gives the token to the token tiers that have none. */
export const fillMissingTokens = <Tier extends PrizeEdit>(tiers: Tier[], token: PrizeTokenInfo) =>
  tiers.map((tier) =>
    isTokenTier(tier) && !tier.rewardTokenAddress ? changeToken(tier, token) : tier,
  );

/** Adds what has become known about each tier's own token. Unchanged tiers stay the same objects. */
export const hydratePrizeTierTokenMetadata = <Tier extends PrizeEdit>(
  tiers: Tier[],
  lookUp: (tier: PrizeEdit) => PrizeTokenInfo | null,
) =>
  tiers.map((tier) => {
    const token = isTokenTier(tier) && lookUp(tier);
    if (!token) return tier;
    const priceUsd = token.priceUsd ?? tier.priceUsd;
    // The list compares its decimals with the chain's. Those of the record may be wrong.
    const areFactsKnown = tier.tokenSymbol !== "" && tier.tokenDecimals === token.decimals;
    if (areFactsKnown && priceUsd === tier.priceUsd) return tier;

    const facts = !areFactsKnown && { tokenSymbol: token.symbol, tokenDecimals: token.decimals };
    const known: Tier = { ...tier, ...facts, priceUsd };
    // A rejected text stays, so that saving still stops at it.
    const isTextOutdated = tier.rewardInputMode === "usd" || !areFactsKnown;
    return isTextOutdated && !tier.isInputRejected ? showAmount(known) : known;
  });

/** Why the tiers can't be saved, if they can't. */
export function prizeProblem(tiers: PrizeEdit[]) {
  const tier = tiers.find((one) => isTokenTier(one) && one.isInputRejected);
  if (!tier) return undefined;
  const lacksPrice = tier.rewardInputMode === "usd" && !tier.priceUsd;
  let remedy = "Enter it again as a plain number.";
  if (lacksPrice) remedy = "The token has no price yet: enter a token amount.";
  if (lacksDecimals(tier)) remedy = "Its token couldn't be looked up yet: enter it again later.";
  return `The value of "${tier.name}" (rank ${tier.rankIndex}) was not accepted. ${remedy}`;
}
