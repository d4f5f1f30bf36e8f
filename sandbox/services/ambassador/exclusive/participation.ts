import { fromUnits } from "../../../chains/networks";
import { cursorPage } from "../../../paging";
import type { Person } from "../../../people";
import { ok, Refusal, type Call, type World } from "../../../world";
import fridayTasks from "../../fridaydraw/tasks";
import { signedIn } from "../../session";
import { addressOn } from "../../vaults";
import { iso } from "../records";
import referrals from "../referrals";
import campaigns from "./campaigns";
import type { Campaign, Participant } from "./model";
import {
  campaignRecordOf,
  claimDeadlineOf,
  claimedAtOf,
  rewardOf,
  tierRecordOf,
  winnerRecordOf,
} from "./replies";

const path = "/backend/v1/ambassador-daverizuz";

const isPublished = ({ status }: Campaign) => status !== "DRAFT" && status !== "READY";
const winnersOf = ({ participants }: Campaign) => participants.filter(({ prize }) => prize);

/** The exclusive draw as its users see it: their state, the claim and the winners. */
const service = (world: World) => {
  const { all, find, participantOf } = world.use(campaigns);
  const paying = new Set<Participant>();

  /** The seed would let users work out the result, and the author is staff data. */
  function publicRecordOf(campaign: Campaign) {
    const {
      seed: _seed,
      createdBy: _author,
      ...fields
    } = campaignRecordOf(campaign, world.network);
    return fields;
  }

  const stateOf = (campaign: Campaign, participant: Participant) => ({
    campaignId: campaign.id,
    campaign: publicRecordOf(campaign),
    reward: participant.prize ? rewardOf(participant.prize) : null,
    claimDeadlineAt: iso(claimDeadlineOf(campaign)),
    claimedAt: claimedAtOf(participant),
    activatedCardEntryAt: iso(participant.earnedAt.VEVOZAVO_CARD_ACTIVATE),
    firstSpendEntryAt: iso(participant.earnedAt.VEVOZAVO_FIRST_SPEND),
  });

  function claimStatusOf(campaign: Campaign, { prize, revealedAt }: Participant) {
    const deadline = claimDeadlineOf(campaign);
    if (!deadline) return undefined;
    if (revealedAt) return prize ? "ALREADY_CLAIMED" : "NOT_WINNER_DRAWN";
    if (campaign.status !== "DRAWN" || world.clock.now() > deadline)
      return "CAMPAIGN_CLAIM_EXPIRED";
    return prize ? "CAN_CLAIM" : "NOT_WINNER";
  }

  /** A result that waits to be revealed comes first, then a running campaign, then the last one joined. */
  function currentFor(person: Person) {
    const joined = all().filter((campaign) => participantOf(campaign, person));
    const isUnrevealed = (campaign: Campaign) =>
      ["CAN_CLAIM", "NOT_WINNER"].includes(
        claimStatusOf(campaign, participantOf(campaign, person)!) ?? "",
      );
    return (
      joined.find(isUnrevealed) ?? all().find(({ status }) => status === "ACTIVE") ?? joined[0]
    );
  }

  function campaignOf(call: Call) {
    signedIn(world, call);
    const campaign = find(call.params["id"]);
    if (!isPublished(campaign)) throw new Refusal(404, "Campaign not found");
    return campaign;
  }

  function entryOf(call: Call) {
    const campaign = campaignOf(call);
    const participant = participantOf(campaign, signedIn(world, call));
    if (!participant) throw new Refusal(404, "You are not in this campaign");
    return [campaign, participant] as const;
  }

  async function payPrize(campaign: Campaign, participant: Participant) {
    const { person, prize } = participant;
    if (!prize) return;
    if (!prize.asset) {
      world.use(fridayTasks).awardExclusiveEntries(person, campaign.id, Number(prize.rewardAmount));
      return;
    }
    const { chain, token } = prize.asset;
    const units = BigInt(prize.rewardAmount);
    paying.add(participant);
    try {
      await campaign.vaults[chain].pay(addressOn(chain, person), token.symbol, units);
    } catch {
      throw new Refusal(409, "The prize vault holds too little");
    } finally {
      paying.delete(participant);
    }
    const amount = fromUnits(units, token.decimals);
    const { id } = campaign;
    world.events.emit("prizeWon", {
      person,
      source: "EXCLUSIVE_DRAW",
      id,
      symbol: token.symbol,
      amount,
    });
  }

  return {
    routes: {
      [`GET ${path}/me`]: (call: Call) => {
        const person = signedIn(world, call);
        const campaign = world.use(referrals).bindingOf(person) && currentFor(person);
        if (!campaign) throw new Refusal(404, "No exclusive draw");
        const participant = participantOf(campaign, person);
        if (!participant) return ok({ state: null, previewCampaign: publicRecordOf(campaign) });
        return ok({ state: stateOf(campaign, participant), previewCampaign: null });
      },

      [`GET ${path}/campaigns/:id`]: (call: Call) => ok(publicRecordOf(campaignOf(call))),
      [`GET ${path}/campaigns/:id/me`]: (call: Call) => ok({ state: stateOf(...entryOf(call)) }),

      [`GET ${path}/campaigns/:id/claims/me`]: (call: Call) => {
        const claimStatus = claimStatusOf(...entryOf(call));
        if (!claimStatus) throw new Refusal(404, "The campaign has not been drawn");
        return ok({ claimStatus });
      },

      [`POST ${path}/campaigns/:id/claim`]: async (call: Call) => {
        const [campaign, participant] = entryOf(call);
        const status = claimStatusOf(campaign, participant);
        if (!status) throw new Refusal(400, "The campaign has not been drawn");
        if (status === "CAMPAIGN_CLAIM_EXPIRED") throw new Refusal(400, "The claim period is over");
        if (participant.revealedAt || paying.has(participant)) {
          throw new Refusal(409, "Already claimed");
        }
        await payPrize(campaign, participant);
        participant.revealedAt = world.clock.now();
        return ok({ claimStatus: claimStatusOf(campaign, participant) });
      },

      [`GET ${path}/campaigns/:id/results/me`]: (call: Call) => {
        const [, participant] = entryOf(call);
        if (!participant.prize) throw new Refusal(404, "Result not found");
        return ok({ ...winnerRecordOf(participant), reward: rewardOf(participant.prize) });
      },

      [`GET ${path}/campaigns/:id/results`]: (call: Call) => {
        const winners = winnersOf(campaignOf(call)).map(winnerRecordOf);
        const { total, ...page } = cursorPage(winners, call.query);
        return ok({ ...page, totalWinners: total });
      },

      [`GET ${path}/campaigns/:id/results/grouped`]: (call: Call) => {
        const campaign = campaignOf(call);
        const winners = winnersOf(campaign);
        const groups = campaign.prizeTiers.flatMap((tier) => {
          const items = winners.filter(({ prize }) => prize === tier).map(winnerRecordOf);
          if (items.length === 0) return [];
          return {
            prizeTierId: tier.id,
            prizeTier: tierRecordOf(tier),
            winnerCount: items.length,
            items,
          };
        });
        return ok({ groups, totalWinners: winners.length });
      },
    },
  };
};

export default service;
