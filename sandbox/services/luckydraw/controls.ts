import { action } from "../../control/actions";
import { Refusal, type World } from "../../world";
import drawsService from "./draws";
import { joinerOf, shareOf } from "./model";
import { crowd, seeds } from "./seed";

/** The lucky draws' section of the /control page. */
const service = (world: World) => {
  const draws = world.use(drawsService);
  const activeCodes = () =>
    draws
      .all()
      .filter(({ status }) => status === "ACTIVE")
      .map(({ shareCode }) => shareCode)
      .reverse();

  async function takePart({ shareCode }: { shareCode: string }) {
    const draw = draws.find("shareCode", shareCode);
    const person = crowd.find((one) => !joinerOf(draw, one) && !shareOf(draw, one));
    if (!person) throw new Refusal(409, "Everybody has taken part already");
    if (draw.type === "SCHEDULED") draws.join(draw, person);
    else await draws.claim(draw, person);
    return `${person.username} has ${draw.type === "SCHEDULED" ? "joined" : "claimed a share"}.`;
  }

  return {
    controls: {
      title: "Lucky draws",
      status: () =>
        Object.entries(seeds).map(([code, { about }]) => `/luckydraw/claim/${code}: ${about}`),
      actions: [action("Let a stranger join or claim", { shareCode: activeCodes }, takePart)],
    },
  };
};

export default service;
