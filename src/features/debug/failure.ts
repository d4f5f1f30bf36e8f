import { rawMessageOf } from "@/core/api/errors";
import { scrubText } from "@/core/scrub";

/**
 * A failure in the few words that a screen may show. The chains' libraries go on with the request that
 * failed, and its address ends in the access key.
 */
export function failureText(error: unknown, fallback = "Unknown error"): string {
  const { shortMessage } = (error ?? {}) as { shortMessage?: unknown };
  const text = typeof shortMessage === "string" ? shortMessage : rawMessageOf(error, fallback);
  return scrubText(text.split("\n")[0]!);
}
