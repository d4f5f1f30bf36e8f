import { randomUUID } from "node:crypto";
import { toUnits } from "../../chains/networks";
import { day } from "../../clock";
import { numberedPage } from "../../paging";
import type { Person } from "../../people";
import { ok, type Call, type World } from "../../world";
import prices from "../prices";
import swapRecords from "../swap/swapRecords";
import profiles from "./profiles";
import {
  iso,
  monthStart,
  rewardTypes,
  sumOf,
  type Payout,
  type Reward,
  type RewardType,
} from "./records";
import referrals from "./referrals";
import { seeded } from "./seed";

export const CARD_REWARD_CENTS = 150;
export const UPLINE_BPS = 1000;
export const milestone = { cents: 1000, activations: 5, days: 90 };

const FEE_SHARE = { numerator: 1, denominator: 10 };
const SWAP_FEE_BPS = 50n;
const CARD_FEE_BPS = 100n;

/** Whether a booking happened, in the form that the staff's simulation tool shows. */
export interface Booking {
  rewarded: boolean;
  alreadyRewarded: boolean;
  earnedUsdCents?: string;
  ambassadorUserId?: string;
  reason?: string;
}

export const rewardRecordOf = ({ id, ambassador, type, cents, at, sourceType }: Reward) => ({
  id,
  ambassadorUserId: ambassador.id,
  rewardType: type,
  earnedUsdCents: String(cents),
  earnedAt: iso(at),
  metadata: sourceType ? { sourceRewardType: sourceType } : null,
});

export const payoutRecordOf = (payout: Payout) => ({
  payoutId: payout.id,
  ambassadorUserId: payout.ambassador.id,
  requestedUsdCents: String(payout.cents),
  status: payout.completedAt === undefined ? "PENDING" : "COMPLETED",
  createdAt: iso(payout.createdAt),
  completedAt: iso(payout.completedAt),
  ...payout.transfer,
});

/** The one ledger of what ambassadors have earned and been paid. */
const service = (world: World) => {
  const creators = world.use(profiles);
  const { bindingOf } = world.use(referrals);
  const books = { rewards: [] as Reward[], payouts: [] as Payout[] };
  let phase: "unopened" | "replaying" | "live" = "unopened";

  function open() {
    if (phase === "unopened") {
      phase = "replaying";
      replayThePast();
      phase = "live";
    }
    return books;
  }

  /** Newest first. */
  const rewardsOf = (ambassador: Person) =>
    open()
      .rewards.filter((reward) => reward.ambassador === ambassador)
      .sort((a, b) => b.at - a.at);

  const payoutsOf = (ambassador: Person) =>
    open().payouts.filter((payout) => payout.ambassador === ambassador);

  /** In cents, as things stood just before a time. */
  function balanceOf(ambassador: Person, before = Infinity) {
    const earned = sumOf(rewardsOf(ambassador), ({ at, cents }) => (at < before ? cents : 0));
    const paid = sumOf(payoutsOf(ambassador), ({ completedAt = Infinity, cents }) =>
      completedAt < before ? cents : 0,
    );
    return { earned, paid, unpaid: earned - paid };
  }

  /** Credits the ambassador that `from` is bound to, and that ambassador's own referrer with a share. */
  function credit(entry: Omit<Reward, "id" | "ambassador">): Reward | undefined {
    const binding = bindingOf(entry.from);
    if (!binding || binding.at > entry.at || entry.cents <= 0) return undefined;
    const ambassador = binding.referrer;
    // The past is replayed on first use, which may come after a revocation.
    if (phase !== "replaying" && !creators.isAmbassador(ambassador)) return undefined;
    const reward = { ...entry, id: randomUUID(), ambassador };
    open().rewards.push(reward);
    if (entry.type !== rewardTypes.upline && entry.type !== rewardTypes.milestone) {
      credit({
        from: ambassador,
        type: rewardTypes.upline,
        cents: Math.floor((entry.cents * UPLINE_BPS) / 10_000),
        baseCents: entry.cents,
        sourceType: entry.type,
        at: entry.at,
      });
    }
    return reward;
  }

  const earlier = (from: Person, type: RewardType) =>
    open().rewards.find((reward) => reward.from === from && reward.type === type);

  function checkMilestone(creator: Person, at: number) {
    const deadline = creators.ambassadorOf(creator)!.since + milestone.days * day;
    const activations = rewardsOf(creator).filter(
      (reward) => reward.type === rewardTypes.cardActivation && reward.at <= deadline,
    );
    if (activations.length < milestone.activations || earlier(creator, rewardTypes.milestone))
      return;
    credit({ from: creator, type: rewardTypes.milestone, cents: milestone.cents, at });
  }

  /** Each user earns their ambassador each of the two card rewards once. */
  function rewardCard(
    from: Person,
    kind: "cardActivation" | "firstSpend",
    at = world.clock.now(),
  ): Booking {
    const type = rewardTypes[kind];
    if (earlier(from, type)) {
      return { rewarded: false, alreadyRewarded: true, reason: "Already rewarded" };
    }
    const reward = credit({ from, type, cents: CARD_REWARD_CENTS, at });
    if (!reward) return { rewarded: false, alreadyRewarded: false, reason: "No ambassador" };
    if (kind === "cardActivation") checkMilestone(reward.ambassador, at);
    return {
      rewarded: true,
      alreadyRewarded: false,
      earnedUsdCents: String(reward.cents),
      ambassadorUserId: reward.ambassador.id,
    };
  }

  const rewardShare = (
    from: Person,
    type: RewardType,
    baseCents: number,
    { numerator, denominator } = FEE_SHARE,
    at = world.clock.now(),
  ) =>
    credit({ from, type, baseCents, cents: Math.floor((baseCents * numerator) / denominator), at });

  /** What an amount in whole tokens is worth now. */
  const centsOf = (symbol: string, amount: string) =>
    Number((toUnits(amount, 18) * toUnits(world.use(prices).priceOf(symbol), 6)) / 10n ** 22n);

  function rewardFee(from: Person, usdc: bigint, bps: bigint) {
    const feeCents = Number((usdc * bps) / 10_000n / 10_000n);
    rewardShare(from, rewardTypes.feeCollection, feeCents);
  }

  /** Books what the seeded referrals have earned, and pays out up to the start of last month. */
  function replayThePast() {
    const { pastReferrals } = world.use(seeded).programme();
    pastReferrals.forEach(({ person, source, cardActivatedAt, firstSpendAt: at }, turn) => {
      if (source !== "AMBASSADOR") return;
      if (cardActivatedAt !== undefined) rewardCard(person, "cardActivation", cardActivatedAt);
      if (at === undefined) return;
      rewardCard(person, "firstSpend", at);
      rewardShare(person, rewardTypes.feeCollection, 420 + ((turn * 173) % 2400), FEE_SHARE, at);
      if (turn % 3 === 0) rewardShare(person, rewardTypes.fridayDrawWinShare, 5000, FEE_SHARE, at);
      if (turn % 7 < 2) {
        rewardShare(person, rewardTypes.exclusiveDaverizuzWinShare, 2500, FEE_SHARE, at);
      }
    });
    for (const { person: ambassador } of creators.all()) {
      for (let back = 10; back >= 1; back--) {
        const start = monthStart(world.clock.now(), back);
        const cents = balanceOf(ambassador, start).unpaid;
        const at = start + 4 * day;
        if (cents === 0) continue;
        books.payouts.push({ id: randomUUID(), ambassador, cents, createdAt: at, completedAt: at });
      }
    }
  }

  world.events.on("cardActivated", ({ person }) => rewardCard(person, "cardActivation"));
  world.events.on("cardPurchase", ({ person, usdc }) => {
    rewardCard(person, "firstSpend");
    rewardFee(person, usdc, CARD_FEE_BPS);
  });
  world.events.on("swapMade", ({ person, fromSymbol, usdc, transactionHash }) => {
    // A purchase's fee is a part of all that was paid, not of what was left to swap.
    const fee = fromSymbol === "USDC" ? world.use(swapRecords).feeOf(transactionHash) : 0n;
    rewardFee(person, usdc + fee, SWAP_FEE_BPS);
  });
  // The exclusive draw books its shares itself, when it is drawn.
  world.events.on("prizeWon", ({ person, source, symbol, amount, ambassadorShare }) => {
    if (source !== "FRIDAY_DRAW") return;
    rewardShare(person, rewardTypes.fridayDrawWinShare, centsOf(symbol, amount), ambassadorShare);
  });

  return {
    rewards: () => open().rewards,
    payouts: () => open().payouts,
    rewardsOf,
    payoutsOf,
    balanceOf,
    rewardCard,
    rewardShare,
    centsOf,

    routes: {
      "GET /backend/v1/ambassador/reward-records": (call: Call) =>
        ok(numberedPage(rewardsOf(creators.caller(call).person).map(rewardRecordOf), call.query)),

      "GET /backend/v1/ambassador/reward-payouts": (call: Call) => {
        const newestFirst = payoutsOf(creators.caller(call).person).reverse();
        return ok(numberedPage(newestFirst.map(payoutRecordOf), call.query));
      },
    },
  };
};

export default service;
