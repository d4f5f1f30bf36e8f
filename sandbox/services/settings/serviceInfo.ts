import { ok, type World } from "../../world";

/** What the backend tells about itself on the developer screen. */
const service = (world: World) => {
  const startedAt = new Date(world.clock.now()).toISOString();
  return {
    routes: {
      "GET /backend/api/config/service-info": () =>
        ok({ name: "zorvi-sandbox", network: world.network, startedAt }),
    },
  };
};

export default service;
