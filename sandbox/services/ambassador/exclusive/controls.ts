import { action, PERSON } from "../../../control/actions";
import { Refusal, type World } from "../../../world";
import campaigns from "./campaigns";

const BY_CHANCE = "by chance";
const NO_PRIZE = "no prize";

/** Moves the newest published exclusive draw along from the control page. */
const service = (world: World) => {
  const { all, draw, participantOf, startSample } = world.use(campaigns);
  const newest = () => all().find(({ activatedAt }) => activatedAt !== undefined);

  function current() {
    const campaign = newest();
    if (!campaign) throw new Refusal(404, "There is no exclusive draw");
    return campaign;
  }

  function endIn(seconds: number) {
    if (!Number.isFinite(seconds)) throw new Refusal(400, "seconds must be a number");
    if (current().status !== "ACTIVE") throw new Refusal(409, "The draw is not running");
    current().endAt = new Date(world.clock.now() + seconds * 1000).toISOString();
  }

  const prizes = () => [
    BY_CHANCE,
    ...(newest()?.prizeTiers ?? []).map(({ name }) => name),
    NO_PRIZE,
  ];

  return {
    controls: {
      title: "Exclusive draw",
      status: () =>
        all().map(
          ({ name, status, endAt, participants }) =>
            `${name}: ${status}, ends ${endAt}, ${participants.length} participants.`,
        ),
      actions: [
        action("End the exclusive draw", { seconds: "30" }, ({ seconds }) =>
          endIn(Number(seconds)),
        ),
        action(
          "Draw the exclusive draw",
          { person: PERSON, prize: prizes },
          ({ person, prize }) => {
            const campaign = current();
            const participant = participantOf(campaign, person);
            if (prize !== BY_CHANCE && !participant) {
              throw new Refusal(400, `${person.email} is not in this draw`);
            }
            if (Date.parse(campaign.endAt) > world.clock.now()) endIn(0);
            const tier = campaign.prizeTiers.find(({ name }) => name === prize);
            const fixed =
              participant && prize !== BY_CHANCE ? { participant, prize: tier } : undefined;
            return `${draw(campaign, fixed).resultCount} winners were drawn.`;
          },
        ),
        action("Archive the exclusive draw", {}, () => {
          if (current().status !== "DRAWN") throw new Refusal(409, "The draw has no results yet");
          current().status = "ARCHIVED";
        }),
        action("Start the next exclusive draw", {}, () => void startSample()),
      ],
    },
  };
};

export default service;
