import { networks, tokenOf, toUnits, type Network } from "../../../chains/networks";
import { day } from "../../../clock";
import type { CampaignInput, TierInput } from "./model";

export const SEEDED_CAMPAIGN_ID = "e8c1051e-0000-4000-8000-000000000001";

/** A two-week campaign that began three days ago. */
export function sampleCampaign(network: Network, now: number): CampaignInput {
  const { base } = networks[network];

  function tokenTier(rankIndex: number, name: string, winners: number, prize: string): TierInput {
    const [amount = "", symbol = ""] = prize.split(" ");
    const { address, decimals } = tokenOf(base, symbol);
    return {
      rankIndex,
      name,
      winners,
      rewardAssetType: "TOKEN",
      chainType: base.backendName,
      rewardTokenAddress: address,
      rewardAmount: String(toUnits(amount, decimals)),
    };
  }

  return {
    name: "Creators' circle",
    nameI18n: { en: "Creators' circle", zh: "创作者专属抽奖", "zh-TW": "創作者專屬抽獎" },
    timezone: "Asia/Taipei",
    startAt: new Date(now - 3 * day).toISOString(),
    endAt: new Date(now + 11 * day).toISOString(),
    seed: "creators-circle",
    ambassadorShareRatioNumerator: 1,
    ambassadorShareRatioDenominator: 10,
    prizeTiers: [
      tokenTier(1, "Grand prize", 1, "0.005 cbBTC"),
      tokenTier(2, "Second prize", 3, "50 USDC"),
      tokenTier(3, "Third prize", 5, "10 USDC"),
      {
        rankIndex: 4,
        name: "Bonus entries",
        rewardAssetType: "FRIDAY_DRAW_ENTRIES_AWARD",
        rewardAmount: "20",
      },
    ],
    entrySources: [
      { sourceType: "VEVOZAVO_CARD_ACTIVATE", rewardEntries: 1, metadata: null },
      {
        sourceType: "VEVOZAVO_FIRST_SPEND",
        rewardEntries: 2,
        metadata: { minimumSpendCents: 500 },
      },
    ],
  };
}
