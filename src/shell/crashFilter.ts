import { BACKEND_API_URL } from "@/core/constants";
import { scrub } from "@/core/scrub";
import type { CrashEvent } from "@/device/crashEvent";

const secretHeaders = ["authorization", "x-api-key"];
const gatewayErrors = [502, 503, 504];

/** Removes secrets from a Sentry event, and drops gateway errors during maintenance. */
export function filterCrashEvent(event: CrashEvent): CrashEvent | null {
  if (globalThis.__ZORVI_MAINTENANCE__ && isGatewayError(event)) return null;
  if (!event.request?.headers) return scrub(event);
  const headers = Object.entries(event.request.headers).filter(
    ([name]) => !secretHeaders.includes(name.toLowerCase()),
  );
  return scrub({ ...event, request: { ...event.request, headers: Object.fromEntries(headers) } });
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
