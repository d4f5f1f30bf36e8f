/*
 * What users read when a transaction has failed. The texts are English everywhere, as the chains' own are.
 */

/** The first row whose search text, in lower case, occurs in an error gives the user's text. */
export const TRANSACTION_ERROR_MESSAGES: [search: string, text: string][] = [
  ["insufficient funds", "Insufficient balance for this transaction"],
  ["user rejected", "Transaction was cancelled"],
  ["user denied", "Transaction was cancelled"],
  ["nonce too low", "Transaction conflict. Please try again"],
  ["replacement transaction underpriced", "Transaction fee too low. Please try again"],
  ["execution reverted", "Transaction failed. Please try again"],
  ["gas required exceeds allowance", "Transaction requires more gas than allowed"],
  ["timeout", "Transaction timed out. Please try again"],
  ["network error", "Network connection issue. Please check your connection"],
];

export const truncateMessage = (text: string, maxLength: number) =>
  text.length <= maxLength ? text : `${text.slice(0, maxLength - 3)}...`;

function messageOf(error: unknown): string {
  if (typeof error === "string") return error;
  if (typeof error !== "object" || error === null) return "";
  if (error instanceof Error) return error.message;
  const { message, reason } = error as { message?: unknown; reason?: unknown };
  const told = message || reason;
  if (typeof told === "string") return told;
  try {
    return JSON.stringify(error);
  } catch {
    return ""; // Chains answer with big integers, which JSON can't write.
  }
}

/** The first line, without the words that only say that it is an error. */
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

/** One short sentence about anything that was thrown. */
export function getErrorMessage(
  error: unknown,
  fallback = "An unexpected error occurred",
  maxLength = 100,
): string {
  if (!error) return fallback;
  // The EVM client has its own words for people, which say more than the table.
  const { shortMessage } = error as { shortMessage?: unknown };
  if (error instanceof Error && typeof shortMessage === "string" && shortMessage) {
    return truncateMessage(shortMessage, maxLength);
  }
  const message = messageOf(error);
  if (!message) return fallback;
  const search = message.toLowerCase();
  const known = TRANSACTION_ERROR_MESSAGES.find(([text]) => search.includes(text));
  return known ? known[1] : truncateMessage(clean(message), maxLength);
}

const says = (error: unknown, texts: string[]) => {
  const message = messageOf(error).toLowerCase();
  return texts.some((text) => message.includes(text));
};

export const isUserCancellation = (error: unknown) =>
  says(error, ["user rejected", "user denied", "user cancelled", "user canceled"]);

export const isNetworkError = (error: unknown) =>
  says(error, ["network", "timeout", "fetch failed", "connection"]);
