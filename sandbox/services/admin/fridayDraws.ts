import { networks } from "../../chains/networks";
import { ok, Refusal, type Call, type World } from "../../world";
import campaigns from "../fridaydraw/campaigns";
import { iso, type Campaign, type CampaignRequest } from "../fridaydraw/model";
import { signedInAdmin } from "../session";
import { chainNamed } from "../vaults";
import {
  checkCampaign,
  ensure,
  ensureStatus,
  isCount,
  isPositiveAmount,
  withNullLists,
} from "./campaignRules";

const ROOT = "/backend/v1/admin/friday-draw";
const ONE = `${ROOT}/campaigns/:campaignId`;

/** Staff's side of the Friday draw. It edits the records that users read. */
const service = (world: World) => {
  const store = world.use(campaigns);

  function check(request: CampaignRequest) {
    checkCampaign(request);
    const { tokens } = networks[world.network][chainNamed(world, request.chainType)];
    const { minJoinPoints = 0, claimExpireSeconds = 1 } = request.configJson ?? {};
    ensure(isCount(minJoinPoints), "minJoinPoints must be a whole number");
    ensure(isCount(claimExpireSeconds, 1), "claimExpireSeconds must be positive");

    for (const {
      rewardAssetType,
      rewardValue,
      entriesAward,
      winners,
      tokenAddress,
    } of request.prizeTiers) {
      ensure(isCount(winners, 1), "winners must be positive");
      if (rewardAssetType === "ENTRIES_AWARD")
        ensure(isCount(entriesAward, 1), "entriesAward must be positive");
      else ensure(isPositiveAmount(rewardValue), "rewardValue must be a positive integer");
      const isListed = tokens.some(
        ({ address }) => address.toLowerCase() === tokenAddress?.toLowerCase(),
      );
      ensure(
        rewardAssetType !== "TOKEN" || isListed,
        `Unsupported reward token on ${request.chainType}`,
      );
    }
    for (const { sourceType, rewardEntries = 0, metadata = {} } of request.entrySources) {
      ensure(isCount(rewardEntries), "rewardEntries must be a whole number");
      const { campaignId, campaignIds = [], acceptedOnramperTokens = [] } = metadata ?? {};
      ensure(Array.isArray(acceptedOnramperTokens), "acceptedOnramperTokens must be an array");
      const sourceIds: unknown[] = sourceType === "PRIZE" ? [campaignId] : campaignIds;
      ensure(sourceIds.every(store.find), `The source campaign of ${sourceType} was not found`);
    }
  }

  function recordOf(campaign: Campaign) {
    const { orgType, seed, createdAt, updatedAt, creatorInviteCode } = campaign;
    const { ambassadorShareRatioNumerator, ambassadorShareRatioDenominator } = campaign;
    return withNullLists({
      ...store.detailOf(campaign),
      ...{ orgType, seed, createdAt, updatedAt, creatorInviteCode },
      ...{ ambassadorShareRatioNumerator, ambassadorShareRatioDenominator },
    });
  }

  /** The campaign in the path. With `statuses`, it must be in one of them. */
  function read(call: Call, ...statuses: string[]) {
    signedInAdmin(world, call);
    const campaign = store.find(call.params.campaignId);
    if (!campaign) throw new Refusal(404, "Campaign not found");
    if (statuses.length > 0) ensureStatus(store.statusOf(campaign), ...statuses);
    return campaign;
  }

  function moveTo(campaign: Campaign, stage: Campaign["stage"]) {
    Object.assign(campaign, { stage, updatedAt: iso(world.clock.now()) });
    return ok();
  }

  return {
    routes: {
      [`GET ${ROOT}/campaigns`]: (call: Call) => {
        signedInAdmin(world, call);
        const orgType = call.query.get("orgType");
        const found = store.all().filter((one) => !orgType || one.orgType === orgType);
        return ok({ items: found.reverse().map(recordOf) });
      },
      [`POST ${ROOT}/campaigns`]: (call: Call) => {
        signedInAdmin(world, call);
        check(call.body);
        // The seeded series is made on first use, and must come before this campaign.
        store.all();
        return ok(recordOf(store.create({ configJson: {}, ...call.body })));
      },
      [`GET ${ONE}`]: (call: Call) => ok(recordOf(read(call))),
      [`PATCH ${ONE}`]: (call: Call) => {
        const campaign = read(call, "DRAFT", "READY", "ACTIVE");
        check({ ...campaign, entrySources: campaign.entrySourceDefinitions, ...call.body });
        store.update(campaign, call.body);
        return ok(recordOf(campaign));
      },
      [`DELETE ${ONE}`]: (call: Call) => ok(store.remove(read(call, "DRAFT"))),
      [`POST ${ONE}/activate`]: (call: Call) => {
        const campaign = read(call, "DRAFT");
        ensure(Date.parse(campaign.endAt) > world.clock.now(), "The campaign has already ended");
        return moveTo(campaign, "ACTIVATED");
      },
      [`POST ${ONE}/terminate`]: (call: Call) =>
        moveTo(read(call, "READY", "ACTIVE", "DRAWN"), "TERMINATED"),
      [`PUT ${ROOT}/display-series`]: (call: Call) => {
        signedInAdmin(world, call);
        const { orgType, displayCardCount } = call.body ?? {};
        ensure(orgType === null || typeof orgType === "string", "orgType must be a string or null");
        ensure([1, 4].includes(displayCardCount), "displayCardCount must be 1 or 4");
        const updatedAt = iso(world.clock.now());
        return ok(Object.assign(store.displaySeries, { orgType, displayCardCount, updatedAt }));
      },
    },
  };
};

export default service;
