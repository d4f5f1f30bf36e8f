import { formatTokenAmount, isStableCoin } from "@/i18n/format";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import type { TransactionType } from "../history/classification";
import type { Translate } from "../history/transactionTitles";
import { formatTransferAmount, formatWithSymbol } from "../history/transferAmount";
import type { LuckyDrawClaimed, LuckyDrawCreated, TxFacts } from "./model";

export const drawTypeText = (t: Translate, type: string | null | undefined) =>
  t(`accountDetail.txDetail.luckyDraw.drawType.${type === "SCHEDULED" ? "scheduled" : "instant"}`);

export function buildLuckyDrawClaimed(
  t: Translate,
  { transfer, token, vaultLookup, draw }: TxFacts,
  type: TransactionType,
): LuckyDrawClaimed {
  const payout = type === "LUCKYDRAW_RETURN" ? "frozen_returned" : "prize_won";
  return {
    variant: "LUCKY_DRAW_CLAIMED",
    rewardFrom: draw ? drawTypeText(t, draw.type) : null,
    rewardAmount: formatTransferAmount(transfer.amount, token).main,
    subtype: vaultLookup?.luckydraw ? payout : "unknown",
  };
}

function formatPrize(
  amount: string,
  token: { symbol: string; decimals: number } | null | undefined,
) {
  if (!token) return "--";
  if (!isStableCoin(token.symbol)) return formatWithSymbol(amount, token);
  const cents = { precision: 2, trimTrailingZeros: false };
  return `${formatTokenAmount(amount, token.decimals, cents)} ${getTokenDisplaySymbol(token.symbol)}`;
}

export function buildLuckyDrawCreated({ transfer, token, draw }: TxFacts): LuckyDrawCreated {
  const prizeToken = draw?.tokenInfo ?? token;
  const total = draw?.totalRewards || transfer.amount;
  const winners = draw?.luckydrawCount ?? 0;
  const isEvenSplit = draw?.splitType === "EQUAL" && winners > 0 && /^\d+$/.test(total);
  return {
    variant: "LUCKY_DRAW_CREATED",
    drawType: draw ? (draw.type ?? "INSTANT") : null,
    totalPrizePool: formatPrize(total, prizeToken),
    splitMethod: draw?.splitType ?? null,
    numberOfWinners: winners,
    rewardPerWinner: isEvenSplit
      ? formatPrize(String(BigInt(total) / BigInt(winners)), prizeToken)
      : null,
    entryLimit: { joined: draw?.joinedCount ?? 0, max: draw?.maxJoinCount ?? null },
    drawTime: draw?.startTime ?? null,
  };
}
