import type { Middleware } from "openapi-fetch";
import { COMMON_EVENTS, emitter } from "../events";

declare global {
  /** True while the backend is down for maintenance. */
  var __ZORVI_MAINTENANCE__: boolean;
}
globalThis.__ZORVI_MAINTENANCE__ = false;

/** Sets the flag, and emits the matching event if it changed. */
export function setMaintenanceFlag(isOn: boolean) {
  if (globalThis.__ZORVI_MAINTENANCE__ === isOn) return;
  globalThis.__ZORVI_MAINTENANCE__ = isOn;
  emitter.emit(isOn ? COMMON_EVENTS.MaintenanceDetected : COMMON_EVENTS.MaintenanceCleared);
}

const maintenanceBody = { status: "maintenance" };

/**
 * Raises the maintenance flag when a reply announces maintenance, and clears it on the next success.
 */
export const maintenanceMiddleware = {
  async onResponse({ response }) {
    if (!response.headers.get("content-type")?.includes("application/json")) return undefined;
    // The response is cloned so that the caller can still read the body.
    const body: unknown = await response
      .clone()
      .json()
      .catch(() => undefined);
    const announced = (body as Partial<typeof maintenanceBody> | null | undefined)?.status;

    if (announced === maintenanceBody.status) {
      setMaintenanceFlag(true);
      if (!response.ok) return undefined;
      const headers = new Headers(response.headers);
      headers.set("content-type", "application/json");
      return new Response(JSON.stringify(maintenanceBody), {
        status: 503,
        statusText: "Service Unavailable",
        headers,
      });
    }
    if (response.ok) setMaintenanceFlag(false);
    return undefined;
  },
} satisfies Middleware;
