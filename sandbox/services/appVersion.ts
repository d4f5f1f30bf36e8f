import { ok, type Call, type World } from "../world";

/** Which versions of the app the backend still serves. */
const service = (_world: World) => {
  const platforms: Record<string, { min_version: string }> = {
    android: { min_version: "1.0.0" },
    ios: { min_version: "1.0.0" },
    web: { min_version: "1.0.0" },
  };
  const setMinVersion = (platform: string, min_version: string) =>
    void (platforms[platform] = { min_version });

  return {
    setMinVersion,
    routes: {
      "GET /backend/api/config/app-version": () => ok(platforms),
      /** `{ "platform": "web", "minVersion": "2.0.0" }` */
      "POST /control/app-version": ({ body }: Call) => {
        setMinVersion(String(body?.platform), String(body?.minVersion));
        return platforms;
      },
    },
  };
};

export default service;
