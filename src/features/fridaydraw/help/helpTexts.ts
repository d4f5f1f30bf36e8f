import type { PriceMap } from "@/wallet/tokens/prices";
import { getEntrySourceDefinition } from "../campaign";
import type { FridayDrawCampaign } from "../model";
import { formatPrizeTierAmount, sortByRank } from "../prizes/prizeTexts";
import { priceTier } from "../prizes/prizeValues";

type MaybeCampaign = FridayDrawCampaign | null | undefined;

export function topPrizeText(campaign: MaybeCampaign, prices: PriceMap) {
  const [tier] = sortByRank(campaign?.prizeTiers ?? []);
  if (!tier) return "--";
  const priced = priceTier(tier, prices);
  return priced ? `${priced.dollars} ${priced.symbol}` : formatPrizeTierAmount(tier) || "--";
}

/** What the friend gets for the help. */
export function friendEntriesText(campaign: MaybeCampaign) {
  const source = campaign && getEntrySourceDefinition(campaign, "INVITE");
  const entries =
    source?.metadata?.inviteePotentialEntriesForInvitee ??
    source?.metadata?.inviteePotentialEntiresForInvitee ??
    source?.rewardEntries ??
    0;
  return entries > 0 ? String(entries) : "--";
}
