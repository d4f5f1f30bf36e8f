/*
 * Answers a signed-in user's questions about the growth vaults: summaries, yield history, the
 * user's own position and rewards. It changes nothing itself: flows, cash limits and the current
 * day come from growthVaults, and the yield curve and compounding from the model. The history
 * routes share readRequest, which checks the vault and the time window and picks the days to
 * report. Amounts stay bigint in millionths of a dollar until `dollars` turns them into text.
 */
import { fromUnits } from "../../chains/networks";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import growthVaults from "./growthVaults";
import {
  earnedBefore,
  firstDay,
  grow,
  netApyOn,
  sum,
  valueOn,
  vaultDefinitions,
  type VaultDefinition,
} from "./model";

/** The share of the gross yield that depositors get. */
const depositorsShare = 0.9;

/**
 * Handles the sign itself, so fromUnits gets no negative number: -2500000n becomes a minus sign
 * and the text for 2500000n.
 */
const dollars = (units: bigint) => (units < 0n ? `-${fromUnits(-units, 6)}` : fromUnits(units, 6));

/** The backend's figures about the growth vaults. */
const service = (world: World) => {
  const { today, startOf, flowsOf, cashLimitOf, positionOf } = world.use(growthVaults);

  function summaryOf(vault: VaultDefinition) {
    const { address, name, symbol, curatorName, outsideDeposits } = vault;
    // Averages the last `days` days, today included, and turns basis points into a fraction: 480
    // becomes 0.048. `days` must be at least 1, since reduce has no starting value and throws on
    // an empty array.
    const averageOver = (days: number) => {
      const apys = Array.from({ length: days }, (_, ago) => netApyOn(vault, today() - ago));
      return apys.reduce((total, apy) => total + apy) / days / 10_000;
    };
    // valueOn counts flows from earlier days only, so what people deposit today enters the total
    // tomorrow.
    const positions = world.people.map((one) => valueOn(vault, flowsOf(vault, one), today()));
    const totalAssets = grow(vault, outsideDeposits, 0, today()) + sum(positions);
    // Follows one dollar from day 0, so the price is 1 on that day and rises with the daily yield.
    const sharePrice = Number(dollars(grow(vault, 1_000_000n, 0, today())));
    return {
      address,
      name,
      symbol,
      curatorName,
      netApy: averageOver(1),
      instantNetApy: averageOver(1),
      dailyNetApy: averageOver(1),
      weeklyNetApy: averageOver(7),
      monthlyNetApy: averageOver(30),
      quarterlyNetApy: averageOver(90),
      avgNetApy: averageOver(365),
      totalAssetsUsd: Number(dollars(totalAssets)),
      liquidityUsd: Number(dollars(cashLimitOf(vault))),
      sharePriceNumber: sharePrice,
      sharePriceUsd: sharePrice,
      warnings: [],
    };
  }

  /** The vault that a history request names, and the days that begin inside its window. */
  function readRequest({ params, query }: Call) {
    // The definitions hold lower-case addresses, so a mixed-case one from the request still
    // matches.
    const vault = vaultDefinitions.find(({ address }) => address === params.address?.toLowerCase());
    if (!vault) throw new Refusal(404, "Vault not found");
    if (query.get("interval") !== "DAY") throw new Refusal(400, "interval must be DAY");
    const [start, end] = ["startTimestamp", "endTimestamp"].map((name) => {
      // A missing parameter becomes an empty string and fails here as well. Ten digits are enough
      // for seconds, while a present-day time in milliseconds has 13 and is refused.
      if (!/^\d{1,10}$/.test(query.get(name) ?? "")) {
        throw new Refusal(400, `${name} must be in seconds`);
      }
      return Number(query.get(name));
    }) as [number, number];
    // Newest first: the backend promises no order.
    const days = Array.from({ length: today() - firstDay + 1 }, (_, ago) => today() - ago);
    // Both ends are inclusive, and a day counts by its start: a window that opens in the middle of
    // a day leaves that day out.
    return { vault, days: days.filter((day) => startOf(day) >= start && startOf(day) <= end) };
  }

  return {
    routes: {
      "GET /backend/v1/growth/vaults": (call: Call) => {
        signedIn(world, call);
        return ok({ vaults: vaultDefinitions.map(summaryOf) });
      },

      "GET /backend/v1/growth/vaults/:address/history": (call: Call) => {
        signedIn(world, call);
        const { vault, days } = readRequest(call);
        const dataPoints = days.map((day) => {
          const netApy = netApyOn(vault, day) / 10_000;
          // Each point is a JSON string, not an object. apy is the gross yield: a net 0.045
          // divided by 0.9 gives 0.05.
          return JSON.stringify({ timestamp: startOf(day), apy: netApy / depositorsShare, netApy });
        });
        return ok({ dataPoints });
      },

      "GET /backend/v1/growth/vaults/:address/position-history": async (call: Call) => {
        const person = signedIn(world, call);
        const { vault, days } = readRequest(call);
        // In order of time, as flows are appended and today never goes back. The filter on the
        // data points relies on this when it takes flows[0] as the first deposit.
        const flows = flowsOf(vault, person);
        if (flows.length === 0) return ok({ currentState: null, dataPoints: [] });

        const { shares, assets } = await positionOf(vault, person);
        // Withdrawals are negative, so this is the net deposit. With 1,000 put in and 1,050 on the
        // chain, the profit is 50 and roe 0.05. If as much or more was withdrawn than deposited,
        // roe is null instead of a division by zero or a negative base.
        const deposited = sum(flows.map((flow) => flow.assets));
        return ok({
          currentState: {
            timestamp: Math.floor(world.clock.now() / 1000),
            assets: String(assets),
            assetsUsd: dollars(assets),
            shares: String(shares),
            pnlUsd: dollars(assets - deposited),
            roe: deposited > 0n ? Number(assets - deposited) / Number(deposited) : null,
          },
          yesterdayEarningsUsd: dollars(earnedBefore(vault, flows, today())),
          // A first deposit gets its first point when the next day begins.
          dataPoints: days
            .filter((day) => day > flows[0]!.day)
            .map((day) => ({
              timestamp: String(startOf(day)),
              assetsUsd: dollars(valueOn(vault, flows, day)),
            })),
        });
      },

      "GET /backend/v1/growth/rewards": (call: Call) => {
        // Rewards are always empty here, but the caller must still be signed in.
        signedIn(world, call);
        return ok({ claimableRewards: [], claimPayloads: {} });
      },
    },
  };
};

export default service;
