import { authTokenMiddleware } from "./authToken";
import { deviceFingerprintMiddleware, deviceIdMiddleware, languageMiddleware } from "./headers";
import { maintenanceMiddleware } from "./maintenance";
import { bindQueries } from "./queries";
import { createRestClient } from "./restClient";

/**
 * The backend's REST client. A failed reply is returned as `{ error, response }`, not thrown:
 *
 *     const balance = unwrapData(await fetchClient.GET("/v1/points/balance"), "No balance");
 *
 * Each service declares its own paths and types: see `Endpoints`. The order of the middleware
 * matters. Maintenance sees a reply last, so that its rewrite reaches the caller. The token is added
 * last, because it may need a refresh first.
 */
export const fetchClient = createRestClient([
  maintenanceMiddleware,
  languageMiddleware,
  deviceIdMiddleware,
  deviceFingerprintMiddleware,
  authTokenMiddleware,
]);

/** TanStack Query hooks over `fetchClient`. */
export const $api = bindQueries(fetchClient);
