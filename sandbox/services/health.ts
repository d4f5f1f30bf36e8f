import type { World } from "../world";

export default (_world: World) => ({
  routes: {
    "GET /backend/health": () => ({ status: "ok" }),
  },
});
