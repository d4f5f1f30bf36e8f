import { HttpRequestError } from "viem";
import { DRPC_API_KEY, SOLANA_RPC } from "@/core/constants";
import { PaymentFailed } from "@/wallet/payments/outcomes";
import { failureText } from "./failure";

const refused = new HttpRequestError({ url: `https://node.example/base/${DRPC_API_KEY}` });

test.each([
  ["a refused request", refused, "HTTP request failed."],
  ["its payment", new PaymentFailed(refused), "HTTP request failed."],
  ["its message alone", new Error(refused.message), "HTTP request failed."],
  ["an address", new Error(`No reply from ${SOLANA_RPC}`), /^No reply from \S+\/\[hidden\]$/],
  ["an own error", new Error("Wallet not connected"), "Wallet not connected"],
  ["nothing", undefined, "Unknown error"],
])("%s is shown without a key", (_, error, text) =>
  expect(failureText(error)).toEqual(expect.stringMatching(text)),
);
