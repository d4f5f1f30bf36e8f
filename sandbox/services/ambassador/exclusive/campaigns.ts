import { randomUUID } from "node:crypto";
import { fromUnits, networks } from "../../../chains/networks";
import type { Person } from "../../../people";
import { Refusal, type World } from "../../../world";
import { normalAddress } from "../../addresses";
import cards from "../../card/cards";
import vaults, { chainNamed } from "../../vaults";
import ledger from "../ledger";
import { rewardTypes, type Referral } from "../records";
import referrals from "../referrals";
import {
  drawOrder,
  type Campaign,
  type CampaignInput,
  type Participant,
  type SourceType,
  type Tier,
  type TierInput,
} from "./model";
import { sampleCampaign, SEEDED_CAMPAIGN_ID } from "./sample";

/** Whether entries were earned, in the form that the staff's verification tool shows. */
export interface Verification {
  verified: boolean;
  campaignId?: string;
  awardedEntries: number;
  totalEntries: number;
  reason?: string;
}

/** The exclusive draw's campaigns and their life: created, activated, entered, drawn. */
const service = (world: World) => {
  const referred = world.use(referrals);
  const { now } = world.clock;
  let campaigns: Campaign[] | undefined;

  const vaultsFor = (id: string) => ({
    base: world.use(vaults).create(`exclusive draw ${id}`, "base"),
    solana: world.use(vaults).create(`exclusive draw ${id}`, "solana"),
  });

  /** Newest first. */
  function all() {
    if (!campaigns) {
      campaigns = [];
      startSample(SEEDED_CAMPAIGN_ID);
    }
    return campaigns;
  }

  function find(id: string | undefined) {
    const campaign = all().find((one) => one.id === id);
    if (!campaign) throw new Refusal(404, "Campaign not found");
    return campaign;
  }

  function tierOf(input: TierInput): Tier {
    if (!/^\d+$/.test(input.rewardAmount))
      throw new Refusal(400, "rewardAmount must be an integer");
    if (input.rewardAssetType !== "TOKEN") return { ...input, id: randomUUID() };
    const chain = chainNamed(world, input.chainType);
    const token = networks[world.network][chain].tokens.find(
      ({ address }) => normalAddress(address) === normalAddress(input.rewardTokenAddress ?? ""),
    );
    if (!token) throw new Refusal(400, "Unsupported reward token");
    if (!input.winners || input.winners < 1) throw new Refusal(400, "winners must be positive");
    return { ...input, id: randomUUID(), asset: { chain, token } };
  }

  function fieldsOf(input: CampaignInput) {
    if (!(Date.parse(input.startAt) < Date.parse(input.endAt))) {
      throw new Refusal(400, "endAt must be after startAt");
    }
    return { ...input, prizeTiers: input.prizeTiers.map(tierOf), updatedAt: now() };
  }

  function create(input: CampaignInput, createdBy: string, id: string = randomUUID()) {
    const campaign: Campaign = {
      ...fieldsOf(input),
      id,
      status: "DRAFT",
      vaults: vaultsFor(id),
      participants: [],
      createdBy,
      createdAt: now(),
    };
    all().unshift(campaign);
    return campaign;
  }

  function requireUnpublished({ status }: Campaign) {
    if (status !== "DRAFT" && status !== "READY")
      throw new Refusal(409, `The campaign is ${status}`);
  }

  function update(campaign: Campaign, input: CampaignInput) {
    requireUnpublished(campaign);
    Object.assign(campaign, fieldsOf(input));
  }

  const participantOf = ({ participants }: Campaign, person: Person) =>
    participants.find((one) => one.person === person);

  /** The campaign in which entries can be earned now. */
  const running = () =>
    all().find(
      ({ status, startAt, endAt }) =>
        status === "ACTIVE" && Date.parse(startAt) <= now() && now() < Date.parse(endAt),
    );

  /** Awards a source's entries once. A purchase counts only after the card's activation did. */
  function enter(
    person: Person,
    sourceType: SourceType,
    spendCents = 0,
    campaign = running(),
  ): Verification {
    let participant = campaign && participantOf(campaign, person);
    const refuse = (reason: string) => ({
      verified: false,
      awardedEntries: 0,
      totalEntries: participant?.totalEntries ?? 0,
      reason,
    });
    const ambassador = referred.bindingOf(person)?.referrer;
    if (!ambassador) return refuse("No ambassador");
    const source = campaign?.entrySources.find((one) => one.sourceType === sourceType);
    if (!campaign || !source) return refuse("No active campaign");
    if (participant?.earnedAt[sourceType]) return refuse("Already awarded");
    if (sourceType === "VEVOZAVO_FIRST_SPEND") {
      if (!participant) return refuse("Card not activated");
      if (spendCents < (source.metadata?.minimumSpendCents ?? 0)) return refuse("Spend too small");
    }

    if (!participant) {
      const id = randomUUID();
      participant = { id, person, ambassador, totalEntries: 0, joinedAt: now(), earnedAt: {} };
      campaign.participants.push(participant);
    }
    participant.earnedAt[sourceType] = now();
    participant.totalEntries += source.rewardEntries;
    return {
      verified: true,
      campaignId: campaign.id,
      awardedEntries: source.rewardEntries,
      totalEntries: participant.totalEntries,
    };
  }

  const hasCard = ({ person, cardActivatedAt }: Referral) =>
    cardActivatedAt !== undefined ||
    (world.people.includes(person) && world.use(cards).cardOf(person) !== undefined);

  /** Bound users who already have a card qualify at once. */
  function activate(campaign: Campaign) {
    requireUnpublished(campaign);
    Object.assign(campaign, { status: "ACTIVE", activatedAt: now(), updatedAt: now() });
    for (const referral of referred.all()) {
      if (referral.source !== "AMBASSADOR" || !hasCard(referral)) continue;
      enter(referral.person, "VEVOZAVO_CARD_ACTIVATE", 0, campaign);
    }
  }

  /** Creates, funds and activates a campaign without staff. */
  function startSample(id?: string) {
    const campaign = create(sampleCampaign(world.network, now()), "admin@example.com", id);
    for (const { asset, rewardAmount, winners = 0 } of campaign.prizeTiers) {
      if (!asset) continue;
      campaign.vaults[asset.chain].seed(asset.token.symbol, BigInt(rewardAmount) * BigInt(winners));
    }
    activate(campaign);
    return campaign;
  }

  function rewardAmbassador(campaign: Campaign, { person, prize }: Participant) {
    if (!prize?.asset) return undefined;
    const { symbol, decimals } = prize.asset.token;
    const { rewardShare, centsOf } = world.use(ledger);
    const worth = centsOf(symbol, fromUnits(BigInt(prize.rewardAmount), decimals));
    return rewardShare(person, rewardTypes.exclusiveDaverizuzWinShare, worth, {
      numerator: campaign.ambassadorShareRatioNumerator,
      denominator: campaign.ambassadorShareRatioDenominator,
    });
  }

  /**
   * Fills the tiers by rank. An award of entries goes to everybody who is left. `fixed` decides one
   * participant's result, for demos and tests.
   */
  function draw(campaign: Campaign, fixed?: { participant: Participant; prize: Tier | undefined }) {
    const { status, endAt, participants, prizeTiers, seed } = campaign;
    if (status !== "LOCKED" && !(status === "ACTIVE" && Date.parse(endAt) <= now())) {
      throw new Refusal(409, "The campaign cannot be drawn");
    }
    const waiting = drawOrder(participants, seed).filter((one) => one !== fixed?.participant);
    for (const tier of [...prizeTiers].sort((a, b) => a.rankIndex - b.rankIndex)) {
      if (tier === fixed?.prize) waiting.unshift(fixed.participant);
      for (const winner of waiting.splice(0, tier.winners ?? Infinity)) winner.prize = tier;
    }
    Object.assign(campaign, { status: "DRAWN", closedAt: now(), drawnAt: now(), updatedAt: now() });

    const winners = participants.filter(({ prize }) => prize);
    // Seeded people never sign in, so most of them count as having claimed.
    winners.forEach((winner, turn) => {
      if (!world.people.includes(winner.person) && turn % 3 > 0) winner.revealedAt = now();
    });
    const shares = winners.filter((winner) => rewardAmbassador(campaign, winner));
    return { resultCount: winners.length, rewardRecordCount: shares.length };
  }

  referred.onBind((binding) => {
    if (hasCard(binding)) enter(binding.person, "VEVOZAVO_CARD_ACTIVATE");
  });
  world.events.on("cardActivated", ({ person }) => enter(person, "VEVOZAVO_CARD_ACTIVATE"));
  world.events.on("cardPurchase", ({ person, usdc }) =>
    enter(person, "VEVOZAVO_FIRST_SPEND", Number(usdc / 10_000n)),
  );

  return {
    all,
    find,
    create,
    update,
    activate,
    startSample,
    running,
    participantOf,
    enter,
    draw,
  };
};

export default service;
