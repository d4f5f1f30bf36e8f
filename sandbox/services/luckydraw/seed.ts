import { networks, tokenOf, toUnits, type ChainName } from "../../chains/networks";
import { hour } from "../../clock";
import type { Person } from "../../people";
import type { World } from "../../world";
import type { Draw } from "./model";

const names = "kai noor luca yuki zara omar ivy theo mina ravi elsa jun tess".split(" ");

/** Users of the app who only appear in draws. */
export const crowd: Person[] = Array.from({ length: 26 }, (_, index) => {
  const name = names[index % names.length]!;
  const username = index < names.length ? name : `${name}${index}`;
  const id = `crowd-${username}`;
  const email = `${username}@example.org`;
  return { id, email, username, firstName: name, lastName: "", avatarUrl: null, roles: ["USER"] };
});

interface Seed {
  about: string;
  /** The creator's place in `world.people`. */
  by: number;
  /** In whole tokens. */
  shares: string[];
  symbol?: string;
  chain?: ChainName;
  status?: Draw["status"];
  ageHours: number;
  /** Makes it a scheduled draw. */
  startsInHours?: number;
  maxJoinCount?: number;
  /** How many of the crowd have joined, and how many have claimed. */
  joined?: number;
  claimed?: number;
  ann?: "joined" | "won" | "claimed";
}

const [ANN, BO, MEI] = [0, 1, 2];
const five = ["4.12", "7.5", "1.38", "9", "3"];
const started = { shares: five, ageHours: 74, startsInHours: -2, joined: 12, claimed: 3 };
const upcoming = { shares: five, ageHours: 20, startsInHours: 52 };

/** The draws of a new world, by share code. */
export const seeds: Record<string, Seed> = {
  "ann-instant": {
    about: "Ann's, partly claimed",
    by: ANN,
    shares: five,
    ageHours: 26,
    claimed: 2,
  },
  "ann-bitcoin": {
    about: "Ann's, in bitcoin",
    by: ANN,
    symbol: "cbBTC",
    shares: ["0.00021337", "0.00011996"],
    ageHours: 50,
    claimed: 1,
  },
  "ann-completed": {
    about: "Ann's, all claimed",
    by: ANN,
    shares: ["5", "5"],
    status: "COMPLETED",
    ageHours: 120,
    claimed: 2,
  },
  "ann-expired": {
    about: "Ann's, expired",
    by: ANN,
    shares: five,
    status: "CANCEL",
    ageHours: 240,
    claimed: 1,
  },
  "ann-upcoming": { about: "Ann's, scheduled, nobody has joined", by: ANN, ...upcoming },
  "ann-started": { about: "Ann's, scheduled and started", by: ANN, ...started, joined: 26 },
  "bo-instant": { about: "to claim at once", by: BO, shares: five, ageHours: 3, claimed: 3 },
  "bo-stock": {
    about: "to claim at once, a stock on Solana",
    by: BO,
    chain: "solana",
    symbol: "NVDAX",
    shares: ["0.03125", "0.05208333", "0.02777778"],
    ageHours: 8,
    claimed: 1,
  },
  "bo-open": { about: "open to join", by: BO, ...upcoming, joined: 12, maxJoinCount: 50 },
  "bo-full": { about: "full", by: BO, ...upcoming, joined: 10, maxJoinCount: 10 },
  "mei-joined": { about: "Ann has joined", by: MEI, ...upcoming, joined: 7, ann: "joined" },
  "mei-won": { about: "Ann wins when she draws", by: MEI, ...started, ann: "won" },
  "mei-lost": { about: "Ann loses when she draws", by: MEI, ...started, ann: "joined" },
  "mei-missed": { about: "started without Ann", by: MEI, ...started },
  "mei-ended": {
    about: "scheduled and over",
    by: MEI,
    ...started,
    status: "COMPLETED",
    ageHours: 170,
    startsInHours: -98,
    claimed: 5,
    ann: "joined",
  },
  "mei-claimed": {
    about: "Ann has claimed her share",
    by: MEI,
    shares: ["25", "6.5"],
    status: "COMPLETED",
    ageHours: 340,
    claimed: 2,
    ann: "claimed",
  },
};

export function seedDraws(world: World): Omit<Draw, "vault">[] {
  const now = world.clock.now();
  const ann = world.people[ANN]!;
  return Object.entries(seeds).map(([shareCode, seed], number) => {
    const { chain = "base", symbol = "USDC", claimed = 0, startsInHours } = seed;
    const id = `1c4ed2a3-0000-4000-8000-${String(number + 1).padStart(12, "0")}`;
    const token = tokenOf(networks[world.network][chain], symbol);
    const createdAt = now - seed.ageHours * hour;
    const startTime = startsInHours === undefined ? null : now + startsInHours * hour;
    const isDecided = startTime !== null && startTime < now;
    const winners = crowd.slice(0, isDecided ? seed.shares.length : claimed);
    if (seed.ann === "won") winners[claimed] = ann;
    if (seed.ann === "claimed") winners[0] = ann;
    const annJoined = seed.ann && startTime !== null;
    const joiners = [...crowd.slice(0, seed.joined ?? 0), ...(annJoined ? [ann] : [])];
    return {
      id,
      shareCode,
      creator: world.people[seed.by]!,
      type: startTime === null ? "INSTANT" : "SCHEDULED",
      splitType: new Set(seed.shares).size === 1 ? "EQUAL" : "RANDOM",
      status: seed.status ?? "ACTIVE",
      chain,
      token,
      createdAt,
      startTime,
      maxJoinCount: seed.maxJoinCount ?? null,
      shares: seed.shares.map((amount, place) => ({
        id: `${id}-share-${place}`,
        amount: toUnits(amount, token.decimals),
        ...(winners[place] && { winner: winners[place] }),
        ...(place < claimed && {
          claimedAt: (startTime ?? createdAt) + ((place + 1) * hour) / 4,
          operationHash: `0x${String(number * 100 + place).padStart(64, "a")}`,
        }),
      })),
      joiners: joiners.map((person, place) => ({
        id: `${id}-joiner-${place}`,
        person,
        joinedAt: createdAt + ((place + 1) * hour) / 2,
        hasDrawn: place < claimed,
      })),
      isDecided,
      isSeeded: true,
    };
  });
}
