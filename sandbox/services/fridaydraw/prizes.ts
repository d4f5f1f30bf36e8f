/*
 * Serves the results of a campaign's draw and lets a winner claim the prize. The caller's own
 * result and both claim routes start from readDrawn, which refuses until wins exist, while the two
 * list routes use read and answer with no winners before the draw. Data flows from the caller's
 * win through statusOf into the claim record, and claim calls pay when that status is CAN_CLAIM.
 * The Win object holds the lasting state: claim writes operationHash and claimedAt onto it after
 * payment, and later requests read them there.
 */
import { fromUnits } from "../../chains/networks";
import { cursorPage } from "../../paging";
import { ok, Refusal, type Call, type World } from "../../world";
import captcha from "../captcha";
import points from "../points";
import { addressOn, chainNamed } from "../vaults";
import campaigns from "./campaigns";
import { CAMPAIGN, claimDeadlineOf, iso, type Campaign, type Win } from "./model";

const itemOf = ({ person, tier, claimedAt }: Win) => ({
  username: person.username,
  avatar: person.avatarUrl,
  rewardAmount: tier.rewardValue,
  claimedAt: claimedAt ? iso(claimedAt) : null,
});

/** The Friday draw's results, and the claims that pay them from the campaign's vault. */
const service = (world: World) => {
  const { read, tierRecordOf, tokenOfTier, winsOf } = world.use(campaigns);

  // A missing list of wins means no draw yet and gives 400. After the draw, `win` is undefined for
  // anybody who won nothing, and `participant` may be missing too, so users of this result must
  // handle both.
  function readDrawn(call: Call) {
    const caller = read(call);
    const wins = winsOf(caller.campaign);
    if (!wins) throw new Refusal(400, "The campaign has not been drawn yet");
    return { ...caller, wins, win: wins.find(({ person }) => person.id === caller.person.id) };
  }

  // The order of the checks decides the answer. A claimed prize stays ALREADY_CLAIMED after the
  // deadline, and a loser who has looked stays NOT_WINNER_DRAWN; everybody else gets
  // CAMPAIGN_CLAIM_EXPIRED from the very millisecond of the deadline on.
  function statusOf({ campaign, participant, win }: ReturnType<typeof readDrawn>) {
    if (win?.claimedAt) return "ALREADY_CLAIMED";
    if (!win && participant?.hasSeenResult) return "NOT_WINNER_DRAWN";
    if (world.clock.now() >= claimDeadlineOf(campaign)) return "CAMPAIGN_CLAIM_EXPIRED";
    return win ? "CAN_CLAIM" : "NOT_WINNER";
  }

  const claimRecordOf = (caller: ReturnType<typeof readDrawn>) => ({
    campaignId: caller.campaign.id,
    claimStatus: statusOf(caller),
    drawnAt: caller.campaign.endAt,
    rewardAmount: caller.win?.tier.rewardValue,
    operationHash: caller.win?.operationHash,
    alreadyClaimed: Boolean(caller.win?.claimedAt),
  });

  /** Entries need no payment: a later campaign's task redeems them. */
  async function pay(campaign: Campaign, { person, tier }: Win) {
    if (tier.rewardAssetType === "POINTS") {
      world.use(points).award(person, Number(tier.rewardValue), campaign.name);
    }
    // Points and entries end here without a hash, so claim stores undefined as operationHash but
    // still sets claimedAt.
    if (tier.rewardAssetType !== "TOKEN") return undefined;
    const chain = chainNamed(world, campaign.chainType);
    const vault = campaign.vaults[chain];
    const token = tokenOfTier(campaign, tier);
    const units = BigInt(tier.rewardValue);
    // Checked before paying, so that a refusal leaves the win unclaimed and the claim can be
    // repeated.
    if (!token || (await vault.balanceOf(token.symbol)) < units) {
      throw new Refusal(400, "The campaign's vault can't pay this prize");
    }
    const { symbol, decimals } = token;
    const hash = await vault.pay(addressOn(chain, person), symbol, units);
    // rewardValue is in base units: with 6 decimals, 25000000 stands for 25 tokens, and the event
    // carries that converted amount.
    const prize = { id: campaign.id, symbol, amount: fromUnits(units, decimals) };
    const ambassadorShare = {
      numerator: campaign.ambassadorShareRatioNumerator ?? 0,
      denominator: campaign.ambassadorShareRatioDenominator ?? 10,
    };
    world.events.emit("prizeWon", { person, source: "FRIDAY_DRAW", ...prize, ambassadorShare });
    return hash;
  }

  // Wins whose payment is under way. claimedAt is set only after the awaited payment, so without
  // this set a second request arriving meanwhile would pay again. It compares by identity and so
  // relies on winsOf returning the same objects.
  const paying = new Set<Win>();

  async function claim(call: Call) {
    const caller = readDrawn(call);
    world.use(captcha).check(call);
    const { campaign, win } = caller;
    if (win && (win.claimedAt || paying.has(win))) {
      throw new Refusal(409, "The prize has already been claimed");
    }
    if (win && statusOf(caller) === "CAN_CLAIM") {
      paying.add(win);
      // The mark goes away on failure as well; claimedAt then stays unset and the winner can try
      // again.
      win.operationHash = await pay(campaign, win).finally(() => paying.delete(win));
      win.claimedAt = world.clock.now();
    }
    // `caller` holds the same Win object that was just updated, so after a payment this reports
    // ALREADY_CLAIMED. For a loser or a late claim nothing was paid, and the status says why.
    return claimRecordOf(caller);
  }

  return {
    routes: {
      [`GET ${CAMPAIGN}/results`]: (call: Call) => {
        const { campaign } = read(call);
        const type = call.query.get("rewardAssetType");
        const tiers = campaign.prizeTiers.filter((tier) => !type || tier.rewardAssetType === type);
        // The same filter as for the tiers, so both lists agree. Without the query parameter
        // nothing is filtered out.
        const wins = (winsOf(campaign) ?? []).filter(
          ({ tier }) => !type || tier.rewardAssetType === type,
        );
        const { items, total, ...page } = cursorPage(wins, call.query, {
          idOf: ({ person }) => person.id,
        });
        const prizeTiers = tiers.map((tier) => tierRecordOf(campaign, tier));
        return ok({ ...page, items: items.map(itemOf), totalWinners: total, prizeTiers });
      },
      [`GET ${CAMPAIGN}/results/grouped`]: (call: Call) => {
        const { campaign } = read(call);
        const wins = winsOf(campaign) ?? [];
        // A Set keeps insertion order, so groups appear in the order of their first winner, and a
        // tier that nobody won has no group.
        const groups = [...new Set(wins.map(({ tier }) => tier))].map((tier) => {
          const items = wins.filter((win) => win.tier === tier).map(itemOf);
          const prizeTier = tierRecordOf(campaign, tier);
          return { prizeTierId: tier.id, prizeTier, winnerCount: items.length, items };
        });
        return ok({ groups, totalWinners: wins.length });
      },
      [`GET ${CAMPAIGN}/results/me`]: (call: Call) => {
        const { person, campaign, participant, win } = readDrawn(call);
        // Set before the 404 below, so that a loser's look counts too: statusOf then turns from
        // NOT_WINNER to NOT_WINNER_DRAWN.
        if (participant) participant.hasSeenResult = true;
        if (!win) throw new Refusal(404, "Result not found");
        const {
          id,
          rewardAssetType,
          rewardCalcType,
          rewardValue,
          entriesAward,
          tokenPresentation,
        } = tierRecordOf(campaign, win.tier);
        const reward = { rewardAssetType, rewardCalcType, rewardValue, entriesAward };
        return ok({
          userId: person.id,
          prizeTierId: id,
          createdAt: campaign.endAt,
          rewardJson: tokenPresentation
            ? { ...reward, amount: rewardValue, tokenPresentation }
            : reward,
        });
      },
      [`GET ${CAMPAIGN}/claims/me`]: (call: Call) => ok(claimRecordOf(readDrawn(call))),
      [`POST ${CAMPAIGN}/claims`]: async (call: Call) => ok(await claim(call)),
    },
  };
};

export default service;
