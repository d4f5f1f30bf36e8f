import { networks } from "../../chains/networks";
import { day } from "../../clock";
import { cursorPage } from "../../paging";
import { ok, Refusal, type Call, type World } from "../../world";
import { normalAddress } from "../addresses";
import captcha from "../captcha";
import { signedIn } from "../session";
import { chainNamed } from "../vaults";
import drawsService from "./draws";
import { claimedOf, joinerOf, shareOf, unclaimedOf, type Draw } from "./model";
import {
  chainTypeOf,
  groupRecord,
  groupWithPeople,
  joinerRecord,
  standingRecord,
  timeOf,
  winnerRecord,
} from "./records";

const GROUPS = "/backend/v1/luckydraw/groups";
const MINE = "/backend/v1/users/me/luckydraw-groups";

function page<Item extends { id: string }>(
  call: Call,
  all: Item[],
  record = (item: Item): object => item,
) {
  const { items, hasMore, nextCursor } = cursorPage(all, call.query);
  return ok({ data: items.map(record), hasMore, nextCursor });
}

function oneOf<Value extends string>(name: string, value: unknown, values: Value[]): Value {
  if (values.includes(value as Value)) return value as Value;
  throw new Refusal(400, `${name} must be one of: ${values.join(", ")}`);
}

function wholeNumber(name: string, value: unknown, least: number): number {
  if (Number.isInteger(value) && (value as number) >= least) return value as number;
  throw new Refusal(400, `${name} must be a whole number of at least ${least}`);
}

const newestFirst = (a: Draw, b: Draw) => b.createdAt - a.createdAt;

/** The REST API of the lucky draws. */
const service = (world: World) => {
  const draws = world.use(drawsService);
  const group = (draw: Draw) => groupRecord(world, draw);

  function open(call: Call) {
    const person = signedIn(world, call);
    const { groupId, shareCode } = call.params;
    const draw = groupId ? draws.find("id", groupId) : draws.find("shareCode", shareCode);
    return { person, draw };
  }

  function openWithCaptcha(call: Call) {
    const opened = open(call);
    world.use(captcha).check(call);
    return opened;
  }

  function create(call: Call) {
    const person = signedIn(world, call);
    const { chainType, tokenAddress, startDelaySeconds, maxJoinCount, ...body } = call.body ?? {};
    const chain = chainNamed(world, chainType);
    const token = networks[world.network][chain].tokens.find(
      ({ address }) => normalAddress(address) === normalAddress(String(tokenAddress)),
    );
    if (!token) throw new Refusal(400, "Unsupported token");
    const type = oneOf("type", body.type, ["INSTANT", "SCHEDULED"]);
    const splitType = oneOf("splitType", body.splitType, ["RANDOM", "EQUAL"]);
    const schedule =
      type === "SCHEDULED"
        ? {
            startTime:
              world.clock.now() + 1000 * wholeNumber("startDelaySeconds", startDelaySeconds, 1),
            maxJoinCount: wholeNumber("maxJoinCount", maxJoinCount ?? 0, 0) || null,
          }
        : { startTime: null, maxJoinCount: null };
    return ok(group(draws.createDraft(person, { type, splitType, chain, token, ...schedule })));
  }

  async function update(call: Call) {
    const { person, draw } = open(call);
    if (draw.creator.id !== person.id) throw new Refusal(403, "This is not your lucky draw");
    if (oneOf("status", call.body?.status, ["ACTIVE", "CANCELLED"]) === "CANCELLED") {
      const remainingTotalRewards = String(await draws.cancel(draw));
      return ok({
        cancelledLuckyDraws: unclaimedOf(draw).map(winnerRecord),
        remainingTotalRewards,
      });
    }
    const amounts: unknown = call.body.rewardAmounts;
    const isShare = (amount: unknown) => typeof amount === "string" && /^[1-9]\d*$/.test(amount);
    if (!Array.isArray(amounts) || !amounts.every(isShare)) {
      throw new Refusal(400, "rewardAmounts must be a list of positive amounts");
    }
    await draws.activate(draw, amounts.map(BigInt));
    return ok(group(draw));
  }

  function standing(call: Call) {
    const { person, draw } = open(call);
    return ok(standingRecord(world, draw, person));
  }

  function people(call: Call, list: "joiners" | "winners") {
    const { joiners, shares } = open(call).draw;
    const records: { id: string; user: { username: string | undefined } }[] =
      list === "joiners"
        ? joiners.map(joinerRecord)
        : shares.filter(({ winner }) => winner).map(winnerRecord);
    const search = call.query.get("username")?.toLowerCase() ?? "";
    const found = records.filter(({ user }) => user.username?.toLowerCase().includes(search));
    return page(call, found);
  }

  function weeklyStats(call: Call) {
    signedIn(world, call);
    const week = draws.all().filter(({ createdAt }) => createdAt > world.clock.now() - 7 * day);
    const pools = week.reduce((sum, draw) => sum + draws.worthOf(draw), 0n);
    const people = week.map((draw) => draw.joiners.length || claimedOf(draw).length);
    return ok({
      totalPrizePoolUsd: Number(pools) / 1e6,
      totalParticipation: people.reduce((sum, count) => sum + count, 0),
    });
  }

  function recentClaims(call: Call) {
    signedIn(world, call);
    const claims = draws
      .all()
      .flatMap((draw) => claimedOf(draw).map((share) => ({ draw, ...share })))
      .sort((a, b) => b.claimedAt! - a.claimedAt!);
    const data = claims.slice(0, 10).map(({ draw, winner, claimedAt, amount }) => ({
      username: winner!.username,
      avatarUrl: winner!.avatarUrl ?? "",
      claimedAt: timeOf(claimedAt),
      tokenAddress: draw.token.address,
      chainType: chainTypeOf(world, draw),
      amount: String(amount),
    }));
    return ok({ data });
  }

  return {
    routes: {
      "GET /backend/v1/luckydraw/stats/weekly": weeklyStats,
      "GET /backend/v1/luckydraw/claims/recent": recentClaims,
      [`POST ${GROUPS}`]: create,
      [`PATCH ${GROUPS}/id/:groupId`]: update,
      [`GET ${GROUPS}/id/:groupId`]: (call: Call) => ok(group(open(call).draw)),
      [`GET ${GROUPS}/:shareCode`]: (call: Call) => ok(groupWithPeople(world, open(call).draw)),
      [`GET ${GROUPS}/id/:groupId/claims/me`]: standing,
      [`GET ${GROUPS}/:shareCode/claims/me`]: standing,
      [`GET ${GROUPS}/id/:groupId/joiners`]: (call: Call) => people(call, "joiners"),
      [`GET ${GROUPS}/id/:groupId/joiners/search`]: (call: Call) => people(call, "joiners"),
      [`GET ${GROUPS}/id/:groupId/winners`]: (call: Call) => people(call, "winners"),
      [`GET ${GROUPS}/id/:groupId/winners/search`]: (call: Call) => people(call, "winners"),
      [`POST ${GROUPS}/:shareCode/join`]: (call: Call) => {
        const { person, draw } = openWithCaptcha(call);
        return ok(joinerRecord(draws.join(draw, person)));
      },
      [`POST ${GROUPS}/:shareCode/draw`]: (call: Call) => {
        const { person, draw } = openWithCaptcha(call);
        const won = draws.reveal(draw, person);
        return ok({ won, ...standingRecord(world, draw, person) });
      },
      [`POST ${GROUPS}/:shareCode/claims`]: async (call: Call) => {
        const { person, draw } = openWithCaptcha(call);
        const { operationHash, amount } = await draws.claim(draw, person);
        return ok({ operationHash, rewardAmount: String(amount) });
      },
      [`GET ${MINE}`]: (call: Call) => {
        const { id } = signedIn(world, call);
        const wanted = call.query.get("status");
        const own = draws
          .all()
          .filter(({ creator, status }) => creator.id === id && status === (wanted ?? status));
        return page(call, own.sort(newestFirst), group);
      },
      [`GET ${MINE}/draft`]: (call: Call) => {
        const draft = draws.draftOf(signedIn(world, call));
        if (!draft) throw new Refusal(404, "No draft lucky draw");
        return ok(group(draft));
      },
      [`GET ${MINE}/joined`]: (call: Call) => {
        const person = signedIn(world, call);
        const joined = draws.all().filter((draw) => joinerOf(draw, person));
        return page(call, joined.sort(newestFirst), (draw) => ({
          group: group(draw),
          claimStatus: shareOf(draw, person)?.claimedAt ? "CLAIMED" : "UNCLAIMED",
        }));
      },
    },
  };
};

export default service;
