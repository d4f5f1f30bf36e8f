import { ApiError, failureStatus, isConnectionLost } from "@/core/api/errors";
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

/** What a gateway in front of the backend or of a node says means nothing to users. */
function isServerFailure(error: unknown): boolean {
  for (let cause = error; cause instanceof Error; cause = cause.cause) {
    if (cause instanceof ApiError) return cause.status >= 500;
    // viem's error for a reply that isn't JSON-RPC, and also for no reply, which has no status.
    if (cause.name === "HttpRequestError") return failureStatus(cause) !== undefined;
  }
  return false;
}

/** A short user-facing sentence for any thrown value. */
export function getErrorMessage(
  error: unknown,
  fallback = "An unexpected error occurred",
  maxLength = 100,
): string {
  if (!error) return fallback;
  if (isServerFailure(error)) return fallback;
  const message = messageOf(error);
  const { shortMessage } = error as { shortMessage?: unknown };
  const summary = error instanceof Error && typeof shortMessage === "string" && shortMessage;
  // viem's words for a node or bundler that can't be reached.
  if ((summary || message).includes("HTTP request failed")) return connectionIssue();
  // viem's `shortMessage` is more specific than the table.
  if (summary) return truncateMessage(summary, maxLength);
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
