import { ApiError, isConnectionLost } from "@/core/api/errors";
import { i18n } from "@/i18n/i18n";

/*
 * User-facing texts for failed transactions. Most are not translated, like the chains' own errors.
 */

/** The first row whose search text occurs in the lower-cased error supplies the text. */
export const TRANSACTION_ERROR_MESSAGES: [search: string, text: string][] = [
  ["insufficient funds", "Insufficient balance for this transaction"],
  ["user rejected", "Transaction was cancelled"],
  ["user denied", "Transaction was cancelled"],
  ["nonce too low", "Transaction conflict. Please try again"],
  ["replacement transaction underpriced", "Transaction fee too low. Please try again"],
  ["execution reverted", "Transaction failed. Please try again"],
  ["gas required exceeds allowance", "Transaction requires more gas than allowed"],
  ["timeout", "Transaction timed out. Please try again"],
];

const connectionIssue = () => i18n.t("common.connectionIssue");

export const truncateMessage = (text: string, maxLength: number) =>
  text.length <= maxLength ? text : `${text.slice(0, maxLength - 3)}...`;

function messageOf(error: unknown): string {
  if (typeof error === "string") return error;
  if (typeof error !== "object" || error === null) return "";
  if (error instanceof Error) return error.message;
  const { message, reason } = error as { message?: unknown; reason?: unknown };
  const text = message || reason;
  if (typeof text === "string") return text;
  try {
    return JSON.stringify(error);
  } catch {
    return ""; // Chain errors can contain bigints, which JSON.stringify rejects.
  }
}

/** The first line, without prefixes such as "Error:". */
function clean(message: string): string {
  const line = message.split(/\r?\n/)[0]!.trim();
  const cleaned = line
    .replace(
      /^(Error|ContractFunctionExecutionError|TransactionExecutionError|UserOperationExecutionError):\s*/i,
      "",
    )
    .replace(/^(Reverted|Revert):\s*/i, "")
    .trim();
  return cleaned || line;
}

const requestFailed = "HTTP request failed.";

/** The lost or failed request of which an error says nothing more than that. */
function failedRequest(error: unknown): { status?: number | undefined } | undefined {
  for (let cause = error; cause instanceof Error; cause = cause.cause) {
    const { shortMessage = requestFailed } = cause as { shortMessage?: string | undefined };
    if (shortMessage !== requestFailed) return undefined;
    if (cause instanceof ApiError && cause.status >= 500) return cause;
    if (cause.name === "HttpRequestError") return cause as { status?: number };
  }
  return undefined;
}

/** A short user-facing sentence for any thrown value. */
export function getErrorMessage(
  error: unknown,
  fallback = "An unexpected error occurred",
  maxLength = 100,
): string {
  if (!error) return fallback;
  const request = failedRequest(error);
  // What a gateway says means nothing to users.
  if (request) return request.status === undefined ? connectionIssue() : fallback;
  // viem's `shortMessage` is more specific than the table.
  const { shortMessage } = error as { shortMessage?: unknown };
  if (error instanceof Error && typeof shortMessage === "string" && shortMessage) {
    return truncateMessage(shortMessage, maxLength);
  }
  const message = messageOf(error);
  if (!message) return fallback;
  const search = message.toLowerCase();
  const known = TRANSACTION_ERROR_MESSAGES.find(([text]) => search.includes(text));
  if (known) return known[1];
  if (isConnectionLost({ message }) || search.includes("network error")) return connectionIssue();
  return truncateMessage(clean(message), maxLength);
}

const mentions = (error: unknown, texts: string[]) => {
  const message = messageOf(error).toLowerCase();
  return texts.some((text) => message.includes(text));
};

export const isUserCancellation = (error: unknown) =>
  mentions(error, ["user rejected", "user denied", "user cancelled", "user canceled"]);

export const isNetworkError = (error: unknown) =>
  mentions(error, ["network", "timeout", "fetch failed", "connection"]);
