import { action, PERSON } from "../../control/actions";
import { Refusal, type World } from "../../world";
import activities from "./activities";
import campaigns from "./campaigns";
import invites from "./invites";
import { iso } from "./model";
import { FRIEND_CODE, seeded } from "./seed";
import { verifiedActivities } from "./tasks";

/** The Friday draw's section of the control page. */
const service = (world: World) => {
  const { all, find, statusOf, update } = world.use(campaigns);
  const openIds = () => all().flatMap((one) => (statusOf(one) === "ACTIVE" ? one.id : []));

  return {
    controls: {
      title: "Friday draw",
      status: () => [
        ...all().map((one) => `${one.id}: ${one.name}, ${statusOf(one)}, ends ${one.endAt}`),
        `Ann can join "${seeded.open}" and has won in "${seeded.drawn}": /dl/fridaydraw/detail/<id>`,
        `A stranger's invitation, for a new account: /dl/fridaydraw/${FRIEND_CODE}, or /fridaydraw/${FRIEND_CODE} here before signing up`,
      ],
      actions: [
        action(
          "End a Friday draw",
          { campaign: openIds, inSeconds: "30" },
          ({ campaign, inSeconds }) => {
            if (!/^\d+$/.test(inSeconds))
              throw new Refusal(400, "inSeconds must be a whole number");
            update(find(campaign)!, { endAt: iso(world.clock.now() + 1000 * Number(inSeconds)) });
          },
        ),
        action(
          "Arrange a Friday-draw result",
          { person: PERSON, campaign: openIds, rank: "3" },
          ({ person, campaign, rank }) => {
            if (!/^\d+$/.test(rank))
              throw new Refusal(400, "rank must be a tier's rank, or 0 to lose");
            find(campaign)!.arrangedRanks.set(person.id, Number(rank));
          },
        ),
        action(
          "Mark a Friday-draw task as done",
          { person: PERSON, task: Object.values(verifiedActivities) },
          ({ person, task }) => world.use(activities).markDone(person, task),
        ),
        action("Let somebody help as a new account", { person: PERSON }, ({ person }) =>
          world.use(invites).countAsNew(person),
        ),
      ],
    },
  };
};

export default service;
