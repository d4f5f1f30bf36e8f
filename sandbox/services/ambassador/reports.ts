import { numberedPage } from "../../paging";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import ledger, { milestone, rewardRecordOf, UPLINE_BPS } from "./ledger";
import profiles from "./profiles";
import {
  iso,
  monthStart,
  periodOf,
  rewardTypes,
  sumOf,
  type Ambassador,
  type Referral,
  type Reward,
} from "./records";
import referrals from "./referrals";

const MONTHS = 12;
const { milestone: milestoneType, upline: uplineType, ...sharedTypes } = rewardTypes;

const earnedBy = (rewards: Reward[]) => String(sumOf(rewards, ({ cents }) => cents));
const baseOf = (rewards: Reward[]) => String(sumOf(rewards, ({ baseCents }) => baseCents));

const summaryOf = (shares: Reward[]) => ({
  earnedUsdCents: earnedBy(shares),
  sourceEarnedUsdCents: baseOf(shares),
  rewardCount: shares.length,
});

/** A creator's dashboard and revenue, all derived from the referrals and the ledger. */
const service = (world: World) => {
  const creators = world.use(profiles);
  const { referredBy } = world.use(referrals);
  const { rewardsOf, balanceOf } = world.use(ledger);

  const isCreator = ({ person }: Referral) => creators.isAmbassador(person);

  function monthOf({ person, linkClicks }: Ambassador, monthsBack: number) {
    const start = monthStart(world.clock.now(), monthsBack);
    const end = monthStart(world.clock.now(), monthsBack - 1);
    const isInMonth = (time: number) => time >= start && time < end;
    const rewards = rewardsOf(person).filter(({ at }) => isInMonth(at));
    const referred = referredBy(person).filter(({ at }) => isInMonth(at));
    const buckets = Object.entries({ ...sharedTypes, upline: uplineType }).map(([name, type]) => {
      const ofType = rewards.filter((reward) => reward.type === type);
      const base = name === "feeCollection" && { baseUsdCents: baseOf(ofType) };
      return [name, { count: ofType.length, earnedUsdCents: earnedBy(ofType), ...base }];
    });
    const { paid, unpaid } = balanceOf(person, end);
    return {
      month: iso(start)!.slice(0, 7),
      rewards: { earnedUsdCents: earnedBy(rewards), byType: Object.fromEntries(buckets) },
      ledger: { endTotalPaidUsdCents: String(paid), endTotalUnpaidUsdCents: String(unpaid) },
      referrals: {
        newCount: referred.length,
        newAmbassadorCount: referred.filter(isCreator).length,
      },
      analytics: { linkClicks: { count: linkClicks.filter(isInMonth).length } },
    };
  }

  function overviewOf({ person, linkClicks }: Ambassador) {
    const { earned, paid, unpaid } = balanceOf(person);
    const referred = referredBy(person);
    return {
      profile: creators.profileOf(person),
      ledger: {
        totalEarnedUsdCents: String(earned),
        totalPaidUsdCents: String(paid),
        totalUnpaidUsdCents: String(unpaid),
      },
      referrals: {
        totalCount: referred.length,
        ambassadorCount: referred.filter(isCreator).length,
      },
      analytics: { linkClicks: { totalCount: linkClicks.length } },
    };
  }

  /** The caller's shares in the rewards of referred creators: all of them, and those of the period. */
  function sharesOf(call: Call, from?: Person) {
    const isInPeriod = periodOf(call.query, "startDateTime", "endDateTime");
    const lifetime = rewardsOf(creators.caller(call).person).filter(
      (reward) => reward.type === uplineType && (!from || reward.from === from),
    );
    const filtered = lifetime.filter(({ at }) => isInPeriod(at));
    const summaries = {
      filteredSummary: summaryOf(filtered),
      lifetimeSummary: summaryOf(lifetime),
    };
    return { filtered, summaries };
  }

  const referredCreators = (call: Call) =>
    referredBy(creators.caller(call).person).filter(
      (referral) => referral.source === "AMBASSADOR" && creators.ambassadorOf(referral.person),
    );

  return {
    routes: {
      "GET /backend/v1/ambassador/dashboard/summary": (call: Call) => {
        const ambassador = creators.caller(call);
        const months = Array.from({ length: MONTHS }, (_, back) => monthOf(ambassador, back));
        return ok({ overview: overviewOf(ambassador), months: months.reverse() });
      },

      "GET /backend/v1/ambassador/milestone/me": (call: Call) => {
        const { person } = creators.caller(call);
        const bonuses = rewardsOf(person).filter(({ type }) => type === milestoneType);
        const item = {
          rewardType: milestoneType,
          completedCount: bonuses.length,
          totalEarnedUsdCents: earnedBy(bonuses),
          rewardUsdCents: String(milestone.cents),
          requiredReferralActivationCount: milestone.activations,
          qualificationWindowDays: milestone.days,
        };
        return ok({ items: [item] });
      },

      "GET /backend/v1/ambassador/upline-reward-bps": (call: Call) => {
        signedIn(world, call);
        const items = Object.values(sharedTypes).map((sourceRewardType) => ({
          sourceRewardType,
          uplineRewardBps: UPLINE_BPS,
          uplineRewardBpsDenominator: 10_000,
        }));
        return ok({ items });
      },

      "GET /backend/v1/ambassador/upline-ambassador/downlines": (call: Call) => {
        const { filtered, summaries } = sharesOf(call);
        const rows = referredCreators(call)
          .map((referral) => ({
            referral,
            shares: filtered.filter(({ from }) => from === referral.person),
          }))
          .sort((a, b) => Number(earnedBy(b.shares)) - Number(earnedBy(a.shares)));
        const page = numberedPage(rows, call.query);
        const items = page.items.map(({ referral: { person, at }, shares }) => ({
          downlineAmbassadorUserId: person.id,
          username: person.username,
          email: person.email,
          avatarUrl: person.avatarUrl,
          ...summaryOf(shares),
          lastEarnedAt: iso(shares[0]?.at),
          boundAt: iso(at),
        }));
        const pageSummary = summaryOf(page.items.flatMap(({ shares }) => shares));
        return ok({ ...page, items, pageSummary, ...summaries });
      },

      "GET /backend/v1/ambassador/upline-ambassador/downlines/:id/reward-records": (call: Call) => {
        const creator = referredCreators(call).find(
          ({ person }) => person.id === call.params["id"],
        );
        if (!creator) throw new Refusal(404, "Downline ambassador not found");
        const { filtered, summaries } = sharesOf(call, creator.person);
        const page = numberedPage(filtered, call.query);
        const items = page.items.map(rewardRecordOf);
        return ok({ ...page, items, pageSummary: summaryOf(page.items), ...summaries });
      },
    },
  };
};

export default service;
