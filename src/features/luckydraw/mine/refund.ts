import type { CancelActiveGroupResult } from "../model";
import { describePrize } from "../prize";
import { luckyDrawService } from "../service";

/** What a cancel returned, as "6.67 USDC". The reply doesn't name its token, so the group is read for it. */
export async function describeRefund(
  groupId: string,
  { remainingTotalRewards }: CancelActiveGroupResult,
) {
  const group = await luckyDrawService.getLuckyDrawInfoByGroupId(groupId).catch(() => null);
  const token =
    group?.tokenInfo && remainingTotalRewards ? { ...group.tokenInfo, priceUsd: null } : null;
  return describePrize(token, remainingTotalRewards).amountWithSymbol;
}
