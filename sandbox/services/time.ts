import { day, hour, minute } from "../clock";
import { action } from "../control/actions";
import { Refusal, type Call, type World } from "../world";
import session from "./session";

const units: Record<string, number> = { days: day, hours: hour, minutes: minute };

/** Moves the world's clock from outside. */
const service = ({ clock, use }: World) => ({
  controls: {
    title: "Clock",
    status: () => [
      `It is ${new Date(clock.now()).toUTCString()} for the backend and both chains.`,
      "Your own device keeps its time, so countdowns in the app don't follow a jump. After 30 days you must sign in again.",
    ],
    actions: [
      action("Advance the clock", { by: "1", unit: Object.keys(units) }, ({ by, unit }) => {
        if (!(Number(by) > 0)) throw new Refusal(400, "The clock only moves forward");
        const milliseconds = Math.round(Number(by) * units[unit]!);
        // The device's clock stays behind, so the app wouldn't know that its token needs a refresh.
        use(session).extendAccess(milliseconds);
        clock.advance(milliseconds);
      }),
    ],
  },
  routes: {
    "POST /control/clock": ({ body }: Call) => {
      if (typeof body?.now === "number") clock.set(body.now);
      if (typeof body?.advance === "number") clock.advance(body.advance);
      return { now: clock.now() };
    },
  },
});

export default service;
