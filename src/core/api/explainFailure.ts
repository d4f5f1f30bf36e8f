import { i18n, type Language } from "@/i18n/i18n";
import { isConnectionLost, isRefused, rawMessageOf } from "./errors";
import { UnconfirmedRequest } from "./sendOnce";

interface FailureTexts {
  title: string;
  message: string;
}

/**
 * What to tell a user whose request has failed, for a toast of the given type or an alert. A refusal
 * keeps the backend's reason. The screen's own texts stand for whatever has no better words, so that
 * no technical ones reach the user.
 */
export function explainFailure(
  failure: unknown,
  own: FailureTexts,
  language?: { lng: Language },
): FailureTexts & { type: "info" | "error" } {
  if (failure instanceof UnconfirmedRequest) {
    return {
      type: "info",
      title: i18n.t("common.unconfirmedTitle", language),
      message: i18n.t("common.unconfirmedMessage", language),
    };
  }
  const explain = (message: string) => ({ type: "error" as const, title: own.title, message });
  if (isRefused(failure)) return explain(rawMessageOf(failure, own.message));
  return explain(
    isConnectionLost(failure) ? i18n.t("common.connectionIssue", language) : own.message,
  );
}
