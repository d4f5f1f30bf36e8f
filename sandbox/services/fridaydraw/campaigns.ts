import { randomUUID } from "node:crypto";
import { networks } from "../../chains/networks";
import { ok, Refusal, type Call, type World } from "../../world";
import { signedIn } from "../session";
import vaults, { chainNamed } from "../vaults";
import {
  CAMPAIGN,
  drawWinners,
  iso,
  statusAt,
  type Campaign,
  type CampaignRequest,
  type PrizeTier,
} from "./model";
import { seedSeries, SERIES } from "./seed";

const withIds = <Item>(items: Item[]) => items.map((item) => ({ ...item, id: randomUUID() }));

/** The Friday draw's campaigns. Users read them here, and administration edits the same records. */
const service = (world: World) => {
  const network = networks[world.network];
  const records = new Map<string, Campaign>();
  const displaySeries = {
    orgType: SERIES as string | null,
    displayCardCount: 4,
    updatedAt: iso(world.clock.now()),
  };
  let isSeeded = false;

  function all() {
    if (!isSeeded) {
      isSeeded = true;
      seedSeries(world, create);
    }
    return [...records.values()];
  }

  const find = (id: unknown) => all().find((campaign) => campaign.id === id);
  const statusOf = (campaign: Campaign) => statusAt(campaign, world.clock.now());

  /** Creates a draft with an empty vault on each chain. */
  function create(
    { prizeTiers, entrySources, ...fields }: CampaignRequest,
    id: string = randomUUID(),
  ) {
    const now = iso(world.clock.now());
    const vault = (chain: "base" | "solana") =>
      world.use(vaults).create(`friday draw ${id}`, chain);
    const campaign: Campaign = {
      ambassadorShareRatioNumerator: 0,
      ambassadorShareRatioDenominator: 10,
      ...fields,
      id,
      stage: "DRAFT",
      createdAt: now,
      updatedAt: now,
      prizeTiers: withIds(prizeTiers),
      entrySourceDefinitions: withIds(entrySources),
      vaults: { base: vault("base"), solana: vault("solana") },
      participants: new Map(),
      assists: [],
      arrangedRanks: new Map(),
    };
    records.set(id, campaign);
    return campaign;
  }

  function update(campaign: Campaign, request: Partial<CampaignRequest>) {
    const { prizeTiers, entrySources, configJson, ...fields } = request;
    Object.assign(campaign, fields, { updatedAt: iso(world.clock.now()) });
    Object.assign(campaign.configJson, configJson);
    if (prizeTiers) campaign.prizeTiers = withIds(prizeTiers);
    if (entrySources) campaign.entrySourceDefinitions = withIds(entrySources);
  }

  const tokenOfTier = ({ chainType }: Campaign, { tokenAddress }: PrizeTier) =>
    network[chainNamed(world, chainType)].tokens.find(
      ({ address }) => address.toLowerCase() === tokenAddress?.toLowerCase(),
    );

  function tierRecordOf(campaign: Campaign, { isTokenUnnamed, ...tier }: PrizeTier) {
    const isNamed = tier.rewardAssetType === "TOKEN" && !isTokenUnnamed;
    const token = isNamed ? tokenOfTier(campaign, tier) : undefined;
    if (!token) return { ...tier, tokenPresentation: null };
    const { symbol, displaySymbol = symbol, decimals } = token;
    const tokenPresentation = {
      symbol,
      displaySymbol,
      presentationSymbol: displaySymbol,
      decimals,
    };
    return { ...tier, tokenPresentation };
  }

  function summaryOf(campaign: Campaign) {
    const { id, name, nameI18n, chainType, configJson, timezone, startAt, endAt } = campaign;
    return {
      ...{ id, name, nameI18n, chainType, configJson, timezone, startAt, endAt },
      status: statusOf(campaign),
      joinerCount: campaign.participants.size,
    };
  }

  const detailOf = (campaign: Campaign) => ({
    ...summaryOf(campaign),
    vaultAccounts: Object.values(campaign.stage === "DRAFT" ? [] : campaign.vaults).map(
      ({ chain, address }) => ({
        chain: network[chain].backendName,
        address,
      }),
    ),
    prizeTiers: campaign.prizeTiers.map((tier) => tierRecordOf(campaign, tier)),
    entrySourceDefinitions: campaign.entrySourceDefinitions,
  });

  /** The winners by rank, or undefined before the draw. */
  function winsOf(campaign: Campaign) {
    const isDrawn = ["DRAWN", "ARCHIVED"].includes(statusOf(campaign));
    return isDrawn ? (campaign.wins ??= drawWinners(campaign)) : undefined;
  }

  /** The caller, the campaign in the path, and the caller's part in it. Only staff sees drafts. */
  function read(call: Call) {
    const person = signedIn(world, call);
    const campaign = find(call.params.campaignId);
    const isHidden = campaign?.stage === "DRAFT" && !person.roles.includes("ADMIN");
    if (!campaign || isHidden) throw new Refusal(404, "Campaign not found");
    return { person, campaign, participant: campaign.participants.get(person.id) };
  }

  function assertOpen(campaign: Campaign) {
    if (statusOf(campaign) !== "ACTIVE") throw new Refusal(400, "The campaign is not active");
  }

  /** Like `read`, for a call that earns entries. */
  function readJoined(call: Call) {
    const { participant, ...rest } = read(call);
    assertOpen(rest.campaign);
    if (!participant) throw new Refusal(400, "Join the campaign first");
    return { ...rest, participant };
  }

  function listed(call: Call) {
    signedIn(world, call);
    const orgType = call.query.get("orgType");
    return all().filter((one) => one.stage !== "DRAFT" && (!orgType || one.orgType === orgType));
  }

  function overview(call: Call) {
    const withStatus = (status: string) => listed(call).filter((one) => statusOf(one) === status);
    const brief = (campaign: Campaign | undefined, more: (campaign: Campaign) => object) =>
      campaign ? { ...summaryOf(campaign), campaignId: campaign.id, ...more(campaign) } : null;
    return {
      active: brief(withStatus("ACTIVE")[0], ({ prizeTiers }) => ({ rewardConfig: prizeTiers })),
      down: brief(withStatus("DRAWN").at(-1), (drawn) => ({ winnerCount: winsOf(drawn)?.length })),
      next: brief(withStatus("READY")[0], () => ({})),
      updatedAt: iso(world.clock.now()),
    };
  }

  return {
    ...{ all, find, create, update, displaySeries, statusOf, winsOf, tokenOfTier },
    ...{ summaryOf, detailOf, tierRecordOf, read, readJoined, assertOpen },
    remove: ({ id }: Campaign) => void records.delete(id),
    routes: {
      "GET /backend/v1/friday-draw/campaigns": (call: Call) => {
        const status = call.query.get("status");
        const found = listed(call).filter((one) => !status || statusOf(one) === status);
        return ok({ items: found.map(summaryOf) });
      },
      "GET /backend/v1/friday-draw/display-series": (call: Call) => {
        signedIn(world, call);
        return ok(displaySeries);
      },
      "GET /backend/v1/friday-draw/stats/overview": (call: Call) => ok(overview(call)),
      [`GET ${CAMPAIGN}`]: (call: Call) => ok(detailOf(read(call).campaign)),
    },
  };
};

export default service;
