import { randomBytes, randomInt, randomUUID } from "node:crypto";
import { fromUnits } from "../../chains/networks";
import type { Person } from "../../people";
import { Refusal, type World } from "../../world";
import base from "../base";
import prices from "../prices";
import solana from "../solana";
import vaults, { addressOn } from "../vaults";
import {
  claimStatusOf,
  DECISION_DELAY,
  endOf,
  joinerOf,
  shareOf,
  sumOf,
  unclaimedOf,
  type Draw,
} from "./model";
import { seedDraws } from "./seed";

type DraftFields = Pick<
  Draw,
  "type" | "splitType" | "chain" | "token" | "startTime" | "maxJoinCount"
>;

/** The lucky draws and their money. A state changes before its payout is awaited, so nothing is paid twice. */
const service = (world: World) => {
  let draws: Draw[] | undefined;
  const now = () => world.clock.now();

  function withVault(fields: Omit<Draw, "vault">): Draw {
    const { id: groupId, shareCode, creator, chain } = fields;
    const owner = { type: "LUCKYDRAW_VAULT", groupId, shareCode, creatorId: creator.id } as const;
    return { ...fields, vault: world.use(vaults).create(`draw ${groupId}`, chain, owner) };
  }

  /** Every draw, brought up to the clock's time. */
  function all() {
    draws ??= seedDraws(world).map(withVault);
    draws.forEach(followClock);
    return draws;
  }
  world.clock.onChange(() => draws?.forEach(followClock));

  function followClock(draw: Draw) {
    if (draw.status !== "ACTIVE") return;
    if (!draw.isDecided && now() >= (draw.startTime ?? Infinity) + DECISION_DELAY) decide(draw);
    if (now() < endOf(draw)) return;
    draw.status = "CANCEL";
    // Moving the clock must not put money into a wallet that never paid it.
    if (!draw.isSeeded) world.background(() => pay(draw, draw.creator, sumOf(unclaimedOf(draw))));
  }

  function decide(draw: Draw) {
    draw.isDecided = true;
    const candidates = draw.joiners.map(({ person }) => person);
    for (const share of draw.shares.slice(0, candidates.length)) {
      share.winner = candidates.splice(randomInt(candidates.length), 1)[0]!;
    }
  }

  async function pay({ vault, token, chain, isSeeded }: Draw, to: Person, units: bigint) {
    if (isSeeded) {
      const funder = chain === "base" ? world.use(base) : world.use(solana);
      await funder.fund(vault.address, token.symbol, fromUnits(units, token.decimals));
    }
    return vault.pay(addressOn(chain, to), token.symbol, units);
  }

  /** The pool's worth in USDC base units. */
  function worthOf({ shares, token }: Draw) {
    const price = Number(world.use(prices).priceOf(token.symbol));
    return (sumOf(shares) * BigInt(Math.round(price * 1e6))) / 10n ** BigInt(token.decimals);
  }

  const draftOf = ({ id }: Person) =>
    all().find(({ creator, status }) => creator.id === id && status === "DRAFT");

  function createDraft(creator: Person, fields: DraftFields) {
    if (draftOf(creator)) throw new Refusal(409, "You already have a draft lucky draw");
    const draw = withVault({
      ...fields,
      id: randomUUID(),
      shareCode: randomBytes(5).toString("hex"),
      creator,
      status: "DRAFT",
      createdAt: now(),
      shares: [],
      joiners: [],
      isDecided: false,
      isSeeded: false,
    });
    all().push(draw);
    return draw;
  }

  async function activate(draw: Draw, amounts: bigint[]) {
    const funds = await draw.vault.balanceOf(draw.token.symbol);
    if (draw.status !== "DRAFT") throw new Refusal(409, "Only a draft can be activated");
    if (funds === 0n) throw new Refusal(400, "The vault has not been funded");
    const shares = amounts.map((amount) => ({ id: randomUUID(), amount }));
    if (sumOf(shares) !== funds) {
      throw new Refusal(400, "The reward amounts do not match the vault's balance");
    }
    Object.assign(draw, { status: "ACTIVE", shares });
    const { creator: person, id: groupId } = draw;
    world.events.emit("luckyDrawCreated", { person, groupId, usdc: worthOf(draw) });
  }

  /** Resolves to the amount that went back to the creator. */
  async function cancel(draw: Draw) {
    const isDraft = draw.status === "DRAFT";
    if (!isDraft && draw.status !== "ACTIVE") throw new Refusal(409, "This lucky draw has ended");
    if (draw.joiners.length > 0) {
      throw new Refusal(409, "A lucky draw with participants cannot be cancelled");
    }
    draw.status = "CANCEL";
    const rest = isDraft ? await draw.vault.balanceOf(draw.token.symbol) : sumOf(unclaimedOf(draw));
    if (rest > 0n) await pay(draw, draw.creator, rest);
    return rest;
  }

  function join(draw: Draw, person: Person) {
    const { status, startTime, joiners, maxJoinCount } = draw;
    if (status !== "ACTIVE" || startTime === null || now() >= startTime) {
      throw new Refusal(400, "This lucky draw is not open to join");
    }
    if (joinerOf(draw, person)) throw new Refusal(409, "You have already joined this lucky draw");
    if (maxJoinCount && joiners.length >= maxJoinCount) {
      throw new Refusal(409, "This lucky draw is full");
    }
    const joiner = { id: randomUUID(), person, joinedAt: now(), hasDrawn: false };
    joiners.push(joiner);
    return joiner;
  }

  /** Opens a joiner's result, and tells whether they have won. */
  function reveal(draw: Draw, person: Person) {
    const joiner = joinerOf(draw, person);
    if (!joiner) throw new Refusal(400, "You have not joined this lucky draw");
    if (!draw.isDecided) throw new Refusal(400, "The draw has not started");
    if (joiner.hasDrawn) throw new Refusal(409, "You have already drawn");
    joiner.hasDrawn = true;
    return shareOf(draw, person) !== undefined;
  }

  async function claim(draw: Draw, person: Person) {
    const standing = claimStatusOf(draw, person, now());
    if (standing !== "CAN_CLAIM") throw new Refusal(409, "No reward can be claimed", standing);
    if (joinerOf(draw, person)?.hasDrawn === false) throw new Refusal(400, "Draw before claiming");
    const share = shareOf(draw, person) ?? unclaimedOf(draw)[0]!;
    Object.assign(share, { winner: person, claimedAt: now() });
    if (unclaimedOf(draw).length === 0) draw.status = "COMPLETED";
    share.operationHash = await pay(draw, person, share.amount);
    const { symbol, decimals } = draw.token;
    const amount = fromUnits(share.amount, decimals);
    if (world.people.includes(person)) {
      world.events.emit("prizeWon", { person, source: "LUCKY_DRAW", id: draw.id, symbol, amount });
    }
    return share;
  }

  function find(key: "id" | "shareCode", value: string | undefined) {
    const draw = all().find((one) => one[key] === value);
    if (!draw) throw new Refusal(404, "Lucky draw not found");
    return draw;
  }

  return { all, find, draftOf, worthOf, createDraft, activate, cancel, join, reveal, claim };
};

export default service;
