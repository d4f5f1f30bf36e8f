import { BaseError, HttpRequestError } from "viem";
import { ApiError } from "@/core/api/errors";
import { i18n } from "@/i18n/i18n";
import { getErrorMessage, isNetworkError, isUserCancellation } from "./errorMessages";
import { OutcomeUnknown, PaymentFailed } from "./payments/outcomes";

const fallback = "An unexpected error occurred";
const url = "https://rpc.example";
const connectionIssue = "Network connection issue. Please check your connection";

test.each([
  [{ reason: "Nonce too low for 0x12" }, "Transaction conflict. Please try again"],
  ["network error after a timeout", "Transaction timed out. Please try again"],
  [new Error("User rejected: insufficient funds"), "Insufficient balance for this transaction"],
  [new Error("Error: Reverted: not allowed\nat line 5"), "not allowed"],
  [new PaymentFailed(new TypeError("fetch failed")), connectionIssue],
  [new PaymentFailed(new Error("This operation was aborted")), connectionIssue],
  [new TypeError("Failed to fetch"), connectionIssue],
  [new PaymentFailed(new HttpRequestError({ url })), connectionIssue],
  [new HttpRequestError({ url, status: 403 }), fallback],
  [new PaymentFailed(new HttpRequestError({ url, status: 502 })), fallback],
  [
    new PaymentFailed(new ApiError(502, "Bad Gateway", "Failed to fetch fee payment quote")),
    fallback,
  ],
  [
    new PaymentFailed(new ApiError(400, { message: "The daily limit is reached" })),
    "The daily limit is reached",
  ],
  ["Failed to fetch CCTP fees: Bad Gateway", "Failed to fetch CCTP fees: Bad Gateway"],
  ["Error:", "Error:"],
  ["x".repeat(150), `${"x".repeat(97)}...`],
  [42, fallback],
  [true, fallback],
  [null, fallback],
  [{}, "{}"],
  [{ gas: 21000n }, fallback],
  [
    new BaseError("Execution reverted with reason: paused."),
    "Execution reverted with reason: paused.",
  ],
  [new PaymentFailed(new BaseError("Paused.")), "Paused."],
  [new PaymentFailed("execution reverted: paused"), "Transaction failed. Please try again"],
  [
    new OutcomeUnknown({ accepted: false }),
    "We're checking this transfer. Please don't send it again.",
  ],
])("%p reads %p", (error, text) => {
  expect(getErrorMessage(error)).toBe(text);
});

test("a payment that may still land is explained in the user's language", async () => {
  await i18n.changeLanguage("zh-Hant");
  const { message } = new OutcomeUnknown({ accepted: false });
  await i18n.changeLanguage("en");
  expect(message).toBe("正在確認這筆轉帳，請不要重複轉帳。");
});

test("cancellations and bad connections are recognised", () => {
  expect(isUserCancellation(new Error("USER CANCELED the request"))).toBe(true);
  expect(isNetworkError("Connection reset")).toBe(true);
  expect([isUserCancellation(undefined), isNetworkError(null)]).toEqual([false, false]);
});
