import { purposes } from "../people";
import type { World } from "../world";

/** Lists on the control page who can sign in. */
const service = (world: World) => ({
  controls: {
    title: "People",
    status: () => [
      ...world.people.map(({ email }) => `${email}: ${purposes[email] ?? "signed up just now."}`),
      "Any other address signs up a new user, named after it, with an empty wallet.",
    ],
  },
});

export default service;
