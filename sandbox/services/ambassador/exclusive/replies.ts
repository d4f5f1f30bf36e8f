import { networks, type Network } from "../../../chains/networks";
import { day } from "../../../clock";
import { iso } from "../records";
import type { Campaign, Participant, Tier } from "./model";

const CLAIM_PERIOD = 7 * day;

export const claimDeadlineOf = ({ drawnAt }: Campaign) => drawnAt && drawnAt + CLAIM_PERIOD;

function presentationOf({ asset }: Tier) {
  if (!asset) return undefined;
  const { symbol, displaySymbol = symbol, decimals } = asset.named ?? asset.token;
  return { symbol, displaySymbol, decimals };
}

export function tierRecordOf(tier: Tier) {
  const { asset: _, ...fields } = tier;
  return { ...fields, tokenPresentation: presentationOf(tier) };
}

export function campaignRecordOf(campaign: Campaign, network: Network) {
  const { participants: _, vaults, entrySources, ...fields } = campaign;
  return {
    ...fields,
    prizeTiers: campaign.prizeTiers.map(tierRecordOf),
    entrySourceDefinitions: entrySources,
    vaultAccounts: Object.values(vaults).map(({ chain, address }) => ({
      chain: networks[network][chain].backendName,
      address,
    })),
    createdAt: iso(campaign.createdAt),
    updatedAt: iso(campaign.updatedAt),
    activatedAt: iso(campaign.activatedAt),
    closedAt: iso(campaign.closedAt),
    drawStartedAt: iso(campaign.drawnAt),
    drawnAt: iso(campaign.drawnAt),
  };
}

export function rewardOf(tier: Tier) {
  const { rewardAssetType, rewardAmount, chainType, rewardTokenAddress } = tier;
  if (!tier.asset) return { rewardAssetType, entries: Number(rewardAmount) };
  return {
    rewardAssetType,
    amount: rewardAmount,
    chainType,
    tokenAddress: rewardTokenAddress,
    tokenPresentation: presentationOf(tier),
  };
}

export const claimedAtOf = ({ prize, revealedAt }: Participant) => iso(prize && revealedAt);

export const winnerRecordOf = (winner: Participant) => ({
  id: winner.id,
  username: winner.person.username,
  avatar: winner.person.avatarUrl,
  rewardAmount: winner.prize?.rewardAmount,
  claimedAt: claimedAtOf(winner),
});
