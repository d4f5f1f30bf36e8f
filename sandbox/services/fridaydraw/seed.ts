/*
 * Builds four weekly campaigns around the world's current time: two already drawn, one running and
 * one yet to start. For each, week creates the campaign, activates it and funds its vault; draw
 * then enrols people through fill, fixes the ranks of Ann and Bo and stores the wins. The
 * campaigns refer to one another by the ids in `seeded`, which must match the `drop-N` ids that
 * week passes to create. Entries and claim times follow from list positions, not from chance.
 */
import { networks, tokenOf, toUnits } from "../../chains/networks";
import { day, hour } from "../../clock";
import type { Person } from "../../people";
import type { World } from "../../world";
import { drawWinners, enrol, iso, type Campaign, type CampaignRequest } from "./model";

export const SERIES = "season-1";

/** The ids of the seeded series, in its order. */
export const seeded = {
  /** Ann has won entries here, which she can redeem in the open campaign. */
  archived: "drop-1",
  /** Ann has won $25 and Bo nothing. Neither has swiped yet. */
  drawn: "drop-2",
  /** None of the seeded people has joined. */
  open: "drop-3",
  finale: "drop-4",
};

/** A stranger's invitation to the open campaign. */
export const FRIEND_CODE = "KAI-2468";

/** The other participants. They can't sign in. */
const strangers =
  `kai nadia yuki omar priya lucas hana theo amara felix ines jun maya oscar lena ravi
  sofia diego wen zara emil noor pablo iris tariq clara min hugo ada viktor`
    .split(/\s+/)
    .map((username): Person => ({
      id: `stranger-${username}`,
      email: `${username}@elsewhere.example`,
      username,
      firstName: username[0]!.toUpperCase() + username.slice(1),
      lastName: "",
      avatarUrl: null,
      roles: ["USER"],
    }));

/**
 * Rows match week's prizes by index, in English, simplified and traditional Chinese. Adding or
 * moving a prize means changing the same row here.
 */
const tierNames = [
  ["Grand prize", "特等奖", "特獎"],
  ["2nd prize", "二等奖", "二獎"],
  ["3rd prize", "三等奖", "三獎"],
  ["Points", "积分奖", "點數獎"],
  ["Lucky streak", "幸运奖", "幸運獎"],
] as const;

/**
 * Offered in all four weeks; week appends its own extra sources after these.
 */
const weeklySources: CampaignRequest["entrySources"] = [
  { sourceType: "JOIN", rewardEntries: 10 },
  { sourceType: "DAILY_CHECKIN", metadata: { rewardEntriesByDay: [5, 5, 10, 10, 15, 15, 40] } },
  {
    sourceType: "INVITE",
    rewardEntries: 20,
    metadata: {
      maxRewardableCount: 3,
      extraEntiresWhenReachMax: 40,
      potentialEntiresForInvitee: 10,
    },
  },
  {
    sourceType: "RETWEET",
    rewardEntries: 15,
    metadata: {
      tweetUrl: "https://x.com/zorvi/status/1001",
      quoteText: "Join Daverizuz with me: {{invite_link}}",
    },
  },
  { sourceType: "VEVOZAVO_CARD_ACTIVATE", rewardEntries: 50 },
  { sourceType: "VEVOZAVO_SPEND", rewardEntries: 30, metadata: { minimumSpendCents: 1000 } },
  { sourceType: "SWAP", rewardEntries: 30, metadata: { minSwapValue: 10 } },
  {
    sourceType: "ONRAMPER",
    rewardEntries: 40,
    metadata: {
      acceptedOnramperTokens: ["usdc_base", "usdc_solana"].map((onramperTokenId) => ({
        onramperTokenId,
        minAmount: 50,
      })),
    },
  },
  { sourceType: "GROWTH", rewardEntries: 60, metadata: { minAvgAccountValueOfLast3Days: 100 } },
];

/** A series of four weeks whose second draw was yesterday, whatever today's date. */
export function seedSeries(
  world: World,
  create: (request: CampaignRequest, id: string) => Campaign,
) {
  const { base } = networks[world.network];
  // The cast relies on the world having at least two people, with Ann first and Bo second.
  const [ann, bo] = world.people as [Person, Person];
  const now = world.clock.now();
  // Rounds down to the full hour, then goes back a day: at 14:35 this gives 14:00 yesterday. The
  // second draw is thus at least 24 hours old, which leaves room for the claims that draw puts
  // after it.
  const lastDraw = Math.floor(now / hour) * hour - day;

  // Takes whole tokens and gives base units as a string: "25" with 6 decimals becomes "25000000",
  // which prizes.ts later parses with BigInt.
  const tokens = (symbol: string, amount: string, winners: number) => {
    const { address, decimals } = tokenOf(base, symbol);
    const rewardValue = String(toUnits(amount, decimals));
    return { rewardAssetType: "TOKEN", tokenAddress: address, rewardValue, winners } as const;
  };

  function week(number: number, bitcoin: string, extra: CampaignRequest["entrySources"] = []) {
    const isFinale = number === 4;
    // Week 2 ends at lastDraw and the others at steps of seven days from it. As each lasts seven
    // days, week 3 began when week 2 ended and week 4 starts when week 3 ends.
    const end = lastDraw + (number - 2) * 7 * day;
    const prizes = [
      tokens("cbBTC", bitcoin, 1),
      tokens("USDC", isFinale ? "500" : "100", 2),
      tokens("USDC", isFinale ? "100" : "25", 4),
      { rewardAssetType: "POINTS", rewardValue: "500", winners: 5 } as const,
      { rewardAssetType: "ENTRIES_AWARD", rewardValue: "0", entriesAward: 50, winners: 5 } as const,
    ];
    const name = isFinale ? "Season Finale Drop" : `Daverizuz Drop #${number}`;
    const chinese = `Daverizuz 第 ${number} 期`;
    const campaign = create(
      {
        name,
        nameI18n: isFinale
          ? { en: name, zh: "赛季压轴抽奖", "zh-TW": "賽季壓軸抽獎" }
          : { en: name, zh: chinese, "zh-TW": chinese },
        chainType: base.backendName,
        timezone: "Asia/Taipei",
        startAt: iso(end - 7 * day),
        endAt: iso(end),
        seed: `week ${number}`,
        orgType: SERIES,
        ambassadorShareRatioNumerator: 1,
        configJson: { minJoinPoints: isFinale ? 500 : 0, claimExpireSeconds: 259_200 },
        entrySources: [...weeklySources, ...extra],
        prizeTiers: prizes.slice(0, isFinale ? 4 : 5).map((prize, index) => {
          // The finale takes only the first four prizes and so awards no entries. rankIndex counts
          // from 1, which leaves 0 free for "no prize" in draw.
          const [en, zh, traditional] = tierNames[index]!;
          const nameI18n = { en, zh, "zh-TW": traditional };
          return {
            ...prize,
            rankIndex: index + 1,
            name: en,
            nameI18n,
            alpha: 1,
            rewardCalcType: "FIXED",
          };
        }),
      },
      `drop-${number}`,
    );
    campaign.stage = "ACTIVATED";
    for (const { tokenAddress, rewardValue, winners } of campaign.prizeTiers) {
      // Points and entries tiers have no token address, find no token and need no funding. A token
      // tier is funded for all its winners: four prizes of 25 USDC put in 100 USDC.
      const token = base.tokens.find(({ address }) => address === tokenAddress);
      if (token) campaign.vaults.base.seed(token.symbol, BigInt(rewardValue) * BigInt(winners));
    }
    return campaign;
  }

  function fill(campaign: Campaign, people: Person[]) {
    const time = Date.parse(campaign.startAt);
    people.forEach((person, index) => {
      // Spreads the entries over 20 to 179 by position, the same in every run. After the 30
      // strangers, Ann at index 30 gets 20 + 1110 % 160 = 170 and Bo at index 31 gets 47.
      const entries = 20 + ((index * 37) % 160);
      enrol(campaign, person, time).awards.push({ sourceType: "MANUAL", entries, time });
    });
  }

  /** Rank 0 is no prize. `unclaimed` picks the winners who have not swiped. */
  function draw(campaign: Campaign, annsRank: number, unclaimed: (person: Person) => boolean) {
    fill(campaign, [...strangers, ann, bo]);
    // The ranks must be in place before drawWinners runs on the next line.
    campaign.arrangedRanks.set(ann.id, annsRank).set(bo.id, 0);
    // Claims are written straight onto the wins, with no payment from the vault. They follow the
    // draw at hourly steps, so a week's 17 prizes are claimed within 17 hours, which is still in
    // the past for week 2.
    campaign.wins = drawWinners(campaign).map((win, index) => ({
      ...win,
      claimedAt: unclaimed(win.person)
        ? undefined
        : Date.parse(campaign.endAt) + (index + 1) * hour,
    }));
  }

  const prizeOf = (campaignId: string) => ({ sourceType: "PRIZE", metadata: { campaignId } });
  // Rank 5 is the tier of 50 entries. Nobody is left unclaimed, because a prize's entries can be
  // redeemed only once it has been claimed.
  draw(week(1, "0.01"), 5, () => false);
  // Rank 3 is the $25 tier. Every fourth stranger from index 3 on stays unclaimed if they won. Ann
  // needs her own test, as indexOf gives -1 for her.
  draw(week(2, "0.01"), 3, (person) => person === ann || strangers.indexOf(person) % 4 === 3);

  const open = week(3, "0.01", [prizeOf(seeded.archived)]);
  fill(open, strangers);
  // Must follow fill, which enrols the first stranger; before that there is no participant to give
  // the code to.
  open.participants.get(strangers[0]!.id)!.inviteCode = FRIEND_CODE;

  const campaignIds = [seeded.archived, seeded.drawn, seeded.open];
  // The finale is neither filled nor drawn. Its last task refers to the three earlier campaigns,
  // whose entries tasks.ts adds up.
  week(4, "0.05", [
    prizeOf(seeded.open),
    { sourceType: "GRAND_SERIES", metadata: { campaignIds } },
  ]);
}
