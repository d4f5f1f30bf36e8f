import { cursorPage, numberedPage } from "../../paging";
import type { Person } from "../../people";
import { ok, Refusal, type Call, type World } from "../../world";
import invitations from "../invitations";
import { signedIn } from "../session";
import { periodOf } from "./records";
import referrals from "./referrals";

const MINIMUM_ACTIVATIONS = 10;

interface Score {
  person: Person;
  inviteCount: number;
  cardActivationCount: number;
}

/** Ranks referrers by the cards that their invitees activated within a period. */
const service = (world: World) => {
  function scoresOf({ query }: Call) {
    if (query.get("sortBy") !== "cardActivationCount" || query.get("sortOrder") !== "desc") {
      throw new Refusal(400, "Unsupported sort order");
    }
    const isInPeriod = periodOf(query, "activationStartTime", "activationEndTime");
    const scores = new Map<Person, Score>();
    for (const { referrer: person, at, cardActivatedAt } of world.use(referrals).all()) {
      const score = scores.get(person) ?? { person, inviteCount: 0, cardActivationCount: 0 };
      score.inviteCount += Number(isInPeriod(at));
      score.cardActivationCount += Number(isInPeriod(cardActivatedAt));
      scores.set(person, score);
    }
    const ranking = [...scores.values()]
      .filter(({ cardActivationCount }) => cardActivationCount >= MINIMUM_ACTIVATIONS)
      .sort(
        (a, b) => b.cardActivationCount - a.cardActivationCount || b.inviteCount - a.inviteCount,
      );
    const entryOf = (score: Score) => ({
      rank: ranking.indexOf(score) + 1 || null,
      username: score.person.username,
      inviteCode: world.use(invitations).codeOf(score.person),
      inviteCount: score.inviteCount,
      cardActivationCount: score.cardActivationCount,
    });
    return { scores, ranking, entryOf };
  }

  return {
    routes: {
      "GET /backend/v1/universal-referrals/me/leaderboard": (call: Call) => {
        const person = signedIn(world, call);
        const { scores, ranking, entryOf } = scoresOf(call);
        const own = scores.get(person);
        const needed = (ranking[9]?.cardActivationCount ?? MINIMUM_ACTIVATIONS - 1) + 1;
        const me = own && {
          ...entryOf(own),
          avatar: person.avatarUrl,
          moreToTop10: ranking.slice(0, 10).includes(own) ? 0 : needed - own.cardActivationCount,
        };
        return ok({ items: numberedPage(ranking, call.query).items.map(entryOf), me: me ?? null });
      },

      "GET /backend/v1/universal-referrals/leaderboard/full": (call: Call) => {
        signedIn(world, call);
        const { ranking, entryOf } = scoresOf(call);
        const page = cursorPage(ranking, call.query, { idOf: ({ person }) => person.id });
        return ok({ items: page.items.map(entryOf), nextCursor: page.nextCursor });
      },
    },
  };
};

export default service;
