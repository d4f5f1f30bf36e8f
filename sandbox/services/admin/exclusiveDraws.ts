import { numberedPage } from "../../paging";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import campaigns from "../ambassador/exclusive/campaigns";
import type {
  Campaign,
  CampaignInput,
  Participant,
  SourceType,
} from "../ambassador/exclusive/model";
import { campaignRecordOf, claimedAtOf, rewardOf } from "../ambassador/exclusive/replies";
import { iso } from "../ambassador/records";
import referrals from "../ambassador/referrals";
import cards from "../card/cards";
import cardLedger from "../card/ledger";
import { signedInAdmin } from "../session";
import {
  checkCampaign,
  ensure,
  ensureStatus,
  isCount,
  isPositiveAmount,
  withNullLists,
} from "./campaignRules";

const ROOT = "/backend/v1/admin/ambassador-daverizuz";
const ONE = `${ROOT}/campaigns/:campaignId`;

function checked(input: CampaignInput) {
  checkCampaign(input);
  ensure(
    input.prizeTiers.every(({ rewardAmount }) => isPositiveAmount(rewardAmount)),
    "rewardAmount must be a positive integer",
  );
  ensure(
    input.entrySources.every(({ rewardEntries }) => isCount(rewardEntries, 1)),
    "rewardEntries must be positive",
  );
  // A body without names clears the ones that were saved.
  return { nameI18n: {}, ...input };
}

const idsOf = ({ person, ambassador, prize }: Participant) => ({
  userId: person.id,
  ambassadorUserId: ambassador.id,
  prizeTierId: prize?.id ?? null,
});
const resultIdOf = ({ id }: Participant) => `result-${id}`;

const participantRecordOf = (campaign: Campaign, participant: Participant) => ({
  id: participant.id,
  ...idsOf(participant),
  totalEntries: participant.totalEntries,
  joinedAt: iso(participant.joinedAt),
  activatedCardEntryAt: iso(participant.earnedAt.VEVOZAVO_CARD_ACTIVATE),
  firstSpendEntryAt: iso(participant.earnedAt.VEVOZAVO_FIRST_SPEND),
  drawnAt: iso(campaign.drawnAt),
  resultId: participant.prize ? resultIdOf(participant) : null,
  claimedAt: claimedAtOf(participant),
});

const resultsOf = ({ participants, drawnAt }: Campaign) =>
  participants
    .flatMap((winner) =>
      winner.prize
        ? {
            id: resultIdOf(winner),
            ...idsOf(winner),
            userStateId: winner.id,
            prizeTierRankIndex: winner.prize.rankIndex,
            prizeTierName: winner.prize.name,
            rewardJson: rewardOf(winner.prize),
            claimedAt: claimedAtOf(winner),
            createdAt: iso(drawnAt),
          }
        : [],
    )
    .sort((a, b) => a.prizeTierRankIndex - b.prizeTierRankIndex);

/** Staff's side of the exclusive draw. It edits the records that users read. */
const service = (world: World) => {
  const store = world.use(campaigns);
  const { now } = world.clock;
  const recordOf = (campaign: Campaign) => withNullLists(campaignRecordOf(campaign, world.network));

  /** The campaigns that staff has activated. The control page moves the samples. */
  const scheduled = new Set<Campaign>();

  function followClock(campaign: Campaign) {
    if (campaign.status !== "READY" && campaign.status !== "ACTIVE") return;
    const end = Date.parse(campaign.endAt);
    if (now() >= end) Object.assign(campaign, { status: "LOCKED", closedAt: end });
    else campaign.status = now() < Date.parse(campaign.startAt) ? "READY" : "ACTIVE";
  }

  function read(call: Call) {
    signedInAdmin(world, call);
    return store.find(call.params.campaignId);
  }

  /** The cents of the largest purchase that counts for a source, or undefined if nothing does. */
  function evidenceOf(person: Person, sourceType: SourceType) {
    const binding = world.use(referrals).bindingOf(person);
    const isUser = world.people.includes(person);
    if (sourceType === "VEVOZAVO_CARD_ACTIVATE") {
      return binding?.cardActivatedAt || (isUser && world.use(cards).cardOf(person))
        ? 0
        : undefined;
    }
    const purchases = isUser ? world.use(cardLedger).purchasesOf(person) : [];
    if (purchases.length > 0) return Math.max(...purchases.map(({ cents }) => cents));
    // A seeded or simulated first spend has no amount on record, and counts as large enough.
    return binding?.firstSpendAt ? Infinity : undefined;
  }

  const verify = (sourceType: SourceType, lacking: string) => (call: Call) => {
    signedInAdmin(world, call);
    const email = String(call.body?.email).trim().toLowerCase();
    const person = [...world.people, ...world.use(referrals).members()].find(
      (one) => one.email === email,
    );
    if (!person) throw new Refusal(404, "User not found");

    const cents = evidenceOf(person, sourceType);
    const entry = cents !== undefined && store.enter(person, sourceType, cents);
    const running = store.running();
    const participant = running && store.participantOf(running, person);
    return ok({
      userId: person.id,
      joinedCampaignId: participant && running.id,
      ...(entry || {
        verified: false,
        awardedEntries: 0,
        totalEntries: participant?.totalEntries ?? 0,
        reason: lacking,
      }),
    });
  };

  return {
    before: () => void scheduled.forEach(followClock),
    routes: {
      [`GET ${ROOT}/campaigns`]: (call: Call) => {
        signedInAdmin(world, call);
        return ok(numberedPage(store.all().map(recordOf), call.query));
      },
      [`POST ${ROOT}/campaigns`]: (call: Call) => {
        const { email } = signedInAdmin(world, call);
        return ok({ campaignId: store.create(checked(call.body), email).id });
      },
      [`GET ${ONE}`]: (call: Call) => ok(recordOf(read(call))),
      [`PATCH ${ONE}`]: (call: Call) => {
        const campaign = read(call);
        store.update(campaign, checked(call.body));
        return ok(recordOf(campaign));
      },
      [`DELETE ${ONE}`]: (call: Call) => {
        const campaign = read(call);
        ensureStatus(campaign.status, "DRAFT");
        store.all().splice(store.all().indexOf(campaign), 1);
        return ok({ campaignId: campaign.id });
      },
      [`POST ${ONE}/activate`]: (call: Call) => {
        const campaign = read(call);
        ensure(Date.parse(campaign.endAt) > now(), "The campaign has already ended");
        store.activate(campaign);
        scheduled.add(campaign);
        followClock(campaign);
        return ok(recordOf(campaign));
      },
      [`POST ${ONE}/terminate`]: (call: Call) => {
        const campaign = read(call);
        ensureStatus(campaign.status, "READY", "ACTIVE", "LOCKED", "DRAWING", "DRAWN");
        Object.assign(campaign, {
          status: "TERMINATED",
          closedAt: campaign.closedAt ?? now(),
          updatedAt: now(),
        });
        return ok(recordOf(campaign));
      },
      [`POST ${ONE}/draw`]: (call: Call) => ok(store.draw(read(call))),
      [`GET ${ONE}/participants`]: (call: Call) => {
        const campaign = read(call);
        return ok(
          numberedPage(
            campaign.participants.map((one) => participantRecordOf(campaign, one)),
            call.query,
          ),
        );
      },
      [`GET ${ONE}/results`]: (call: Call) => ok(numberedPage(resultsOf(read(call)), call.query)),
      [`POST ${ROOT}/vevozavo/card-activate/verify`]: verify(
        "VEVOZAVO_CARD_ACTIVATE",
        "Card not activated",
      ),
      [`POST ${ROOT}/vevozavo/first-spend/verify`]: verify(
        "VEVOZAVO_FIRST_SPEND",
        "No card purchase",
      ),
    },
  };
};

export default service;
