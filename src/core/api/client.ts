import { authTokenMiddleware } from "./authToken";
import { deviceFingerprintMiddleware, deviceIdMiddleware, languageMiddleware } from "./headers";
import { maintenanceMiddleware } from "./maintenance";
import { bindQueries } from "./queries";
import { createRestClient } from "./restClient";

/**
 * The one client to the backend. A failed reply comes back as a value, `{ error, response }`:
 *
 *     const balance = unwrapData(await fetchClient.GET("/v1/points/balance"), "No balance");
 *
 * Paths and their types are declared by the service that uses them: see `Endpoints`.
 * The order of the handlers counts. Maintenance sees a reply last, so that whatever it makes of it
 * reaches the caller; the token comes last on the way out, because it may have to be renewed first.
 */
export const fetchClient = createRestClient([
  maintenanceMiddleware,
  languageMiddleware,
  deviceIdMiddleware,
  deviceFingerprintMiddleware,
  authTokenMiddleware,
]);

/** `fetchClient` as cached queries and mutations of a screen. */
export const $api = bindQueries(fetchClient);
