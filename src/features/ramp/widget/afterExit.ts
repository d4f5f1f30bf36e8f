import type { useRouter } from "expo-router";
import { logger } from "@/core/logger";
import { onramperService } from "../intents/service";

const log = logger.child({ feature: "onramper", helper: "checkOnramperIntentAfterExit" });

export interface OnramperLaunchResult {
  partnerContext: string;
  presentation: "browser" | "webview";
  /** Only with "webview". */
  url?: string | undefined;
}

/** Whether the closed widget left a trade behind. In doubt it did: a payment may have gone through. */
export async function checkOnramperIntentAfterExit(partnerContext: string): Promise<boolean> {
  try {
    const hasWebhooks = (await onramperService.getIntent(partnerContext)).webhooks.length > 0;
    log.info(
      hasWebhooks
        ? "Intent has webhooks after Onramper exit"
        : "No webhooks found after Onramper exit",
      { partnerContext },
    );
    return hasWebhooks;
  } catch (error) {
    log.warn("Failed to check Onramper intent after exit, falling back to processing", {
      error,
      partnerContext,
    });
    return true;
  }
}

export const intentDetailHref = (intentId: string) =>
  ({ pathname: "/account/onramper/detail", params: { intentId } }) as const;

export function navigateAfterOpenOnramper(
  router: ReturnType<typeof useRouter>,
  { partnerContext, presentation, url }: OnramperLaunchResult,
) {
  if (presentation !== "webview") return router.push(intentDetailHref(partnerContext));
  router.push({ pathname: "/account/wallet/onramper", params: { partnerContext, url } });
}
