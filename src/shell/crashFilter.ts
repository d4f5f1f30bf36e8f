import { BACKEND_API_URL } from "@/core/constants";
import { logger } from "@/core/logger";
import { scrub, withoutQueries } from "@/core/scrub";
import type { CrashEvent } from "@/device/crashEvent";

const secretHeaders = ["authorization", "x-api-key"];
const gatewayErrors = [502, 503, 504];

/** Removes secrets from a Sentry event, and drops gateway errors during maintenance. */
export function filterCrashEvent(event: CrashEvent): CrashEvent | null {
  if (globalThis.__ZORVI_MAINTENANCE__ && isGatewayError(event)) return null;
  // On a phone, the causes follow what was thrown.
  const { type, value } = event.exception?.values?.[0] ?? {};
  // A report doesn't tell whose it is. Support finds a crash by its id in the user's log.
  if (type && !event.request?.url) {
    logger.error("Crash reported", { eventId: event.event_id, type, value });
  }
  if (!event.request) return scrub(event);
  const { url = "", headers = {} } = event.request;
  const request = {
    ...event.request,
    // The query of a failed request may hold the signature of an upload.
    url: withoutQueries(url),
    headers: Object.fromEntries(
      Object.entries(headers).filter(([name]) => !secretHeaders.includes(name.toLowerCase())),
    ),
  };
  return scrub({ ...event, request });
}

function isGatewayError({ request, contexts, extra }: CrashEvent): boolean {
  const backend = BACKEND_API_URL.replace(/\/$/, "");
  const { response } = contexts ?? {};
  const status =
    response?.["status_code"] ??
    response?.["statusCode"] ??
    extra?.["status_code"] ??
    extra?.["statusCode"];
  return (
    backend !== "" &&
    Boolean(request?.url?.startsWith(backend)) &&
    gatewayErrors.includes(Number(status))
  );
}
