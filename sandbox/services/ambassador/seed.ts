import { day } from "../../clock";
import type { Person } from "../../people";
import type { World } from "../../world";
import { lazily, monthStart, type Ambassador, type Referral } from "./records";

const firstNames = "ada ben cleo dev elif finn gus hana ivo jun kai lena milo nora omar pia ravi";
const lastNames = "ito kerr lund moss novak osei park quist reyes shah tran";
const pick = (names: string, turn: number) => names.split(" ")[turn % names.split(" ").length]!;

/** The leaderboard contest's dates are built into the app. */
const contestStart = Date.parse("2026-05-08T00:00:00Z");
const CONTESTANTS = 44;

export const inviteCodeFor = ({ username }: Person) =>
  username.split(".")[0]!.replaceAll("_", "").toUpperCase().padEnd(6, "0");

/** People who exist only in the programme's records. They are not in `world.people` and never sign in. */
function createCrowd() {
  let count = 0;
  return (): Person => {
    const turn = count++;
    const [firstName, lastName] = [pick(firstNames, turn), pick(lastNames, turn)];
    // The two lists give 187 names before they repeat.
    const username = `${firstName}_${lastName}${turn < 187 ? "" : turn}`;
    return {
      id: `a3ba55ad-0000-4000-8000-${String(turn).padStart(12, "0")}`,
      email: `${username}@example.org`,
      username,
      firstName,
      lastName,
      avatarUrl: null,
      roles: ["USER"],
    };
  };
}

/**
 * Bo has been a creator for a year and has referred Ann, some creators and many users. Ann just
 * misses the leaderboard's top ten.
 */
function seedProgramme(world: World) {
  const now = world.clock.now();
  const [ann, bo] = world.people as [Person, Person];
  const stranger = createCrowd();
  const ambassadors: Ambassador[] = [];
  const referrals: Referral[] = [];

  function appoint(person: Person, since: number) {
    const linkClicks: number[] = [];
    ambassadors.push({
      person,
      since,
      inviteCode: inviteCodeFor(person),
      isActive: true,
      linkClicks,
    });
    return linkClicks;
  }

  /** `progress` is 0 for a sign-up, 1 with an activated card and 2 with a first purchase too. */
  function bind(person: Person, referrer: Person, at: number, progress: number) {
    const after = (days: number) => at + Math.min(days * day, Math.floor((now - at) / 2));
    referrals.push({
      id: `referral-${person.id}`,
      person,
      referrer,
      source: "AMBASSADOR",
      at,
      cardActivatedAt: progress > 0 ? after(1) : undefined,
      firstSpendAt: progress > 1 ? after(2) : undefined,
    });
  }

  const bosClicks = appoint(bo, monthStart(now, 11));
  const creators: [Person, number][] = [];
  for (let back = 11; back >= 0; back--) {
    const start = monthStart(now, back);
    const length = Math.min(now, monthStart(now, back - 1)) - start;
    const spread = (count: number) =>
      Array.from({ length: count }, (_, index) => start + Math.floor((length * index) / count));
    bosClicks.push(...spread(260 - back * 17 + (back % 3) * 24));
    for (const at of spread(15 - Math.floor(back * 0.8) - (back % 2) * 2)) {
      const person = stranger();
      if (referrals.length % 5 === 0) creators.push([person, at]);
      bind(person, bo, at, referrals.length % 4);
    }
  }
  bind(ann, bo, now - 110 * day, 2);

  const contestants = Array.from({ length: CONTESTANTS }, stranger);

  creators.forEach(([creator, since], turn) => {
    appoint(creator, since);
    const count = 2 + ((turn * 5) % 11);
    for (let index = 0; index < count; index++) {
      const share = (index + 1) / (count + 1);
      bind(stranger(), creator, since + Math.floor((now - since) * share ** 2), index % 4);
    }
  });

  function compete(referrer: Person, activations: number, idle: number) {
    for (let index = 0; index < activations + idle; index++) {
      const person = stranger();
      const at = contestStart + (1 + (index % 24)) * day;
      const cardActivatedAt = index < activations ? at + day : undefined;
      const id = `referral-${person.id}`;
      referrals.push({ id, person, referrer, source: "FRIDAY_DRAW", at, cardActivatedAt });
    }
  }
  contestants.forEach((contestant, place) => {
    const activations = place < 10 ? 24 + (10 - place) * 3 : 23 - Math.floor((place - 10) * 0.4);
    compete(contestant, activations, 2 + ((place * 7) % 9));
  });
  compete(ann, 25, 6);

  // The first two lists grow as people act. `pastReferrals` stays as it was seeded.
  return { ambassadors, referrals, pastReferrals: [...referrals] };
}

/** For `world.use`, so that the services share one seed. */
export const seeded = (world: World) => ({ programme: lazily(() => seedProgramme(world)) });
