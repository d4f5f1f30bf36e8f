import { calculateBridgeInfo } from "../bridge/bridgeInfo";
import { tokensFor } from "./confirmedSend";
import { sendButtonOf, typeAmount } from "./sendForm";

let sign = ".";
jest.mock("@/device/locale", () => ({ decimalSign: () => sign }));

test.each([
  ["12.345678", "12.3456789", "12.345678"],
  ["12.5", "12.5.", "12.5"],
  ["", "$12.50", "12.50"],
  ["", "1,250 USD", "1250"],
  ["0", "00", "00"],
  ["", ".", "."],
])("%s changed to %s is %s", (before, text, amount) => {
  sign = ".";
  expect(typeAmount(before, text)).toBe(amount);
});

test.each([
  ["12", "12,", "12."],
  ["12.", "12.5", "12.5"],
  ["12.5", "12.5,", "12.5"],
  ["", "12,345,678", ""],
])("where a comma is the decimal sign, %s changed to %s is %s", (before, text, amount) => {
  sign = ",";
  expect(typeAmount(before, text)).toBe(amount);
});

const usdc = (amount: string, base: string | null, solana: string | null, hasRecipient = true) =>
  sendButtonOf({
    amount,
    isUsdc: true,
    balanceUsd: null,
    hasRecipient,
    bridge: calculateBridgeInfo(
      { chainId: "solana-devnet", isUsdc: true, amount },
      { baseBalanceUsd: base ?? undefined, solanaBalanceUsd: solana ?? undefined },
    ),
  });

test.each([
  ["10", "10", "10", "send", true, "review"],
  ["15", "10", "10", "move", true, "move"],
  ["20", "10", "10", "insufficient", false, "nothing"],
  ["21", "10", "10", "insufficient", false, "nothing"],
  ["", "10", "10", "send", false, "nothing"],
  ["0", "10", "10", "send", true, "nothing"],
  // With an unknown balance only what the known one covers can be sent.
  ["10", null, "10", "send", true, "review"],
  ["15", null, "10", "send", false, "nothing"],
  ["15", "10", null, "send", false, "nothing"],
])("%s with %s on Base and %s on Solana: %s", (amount, base, solana, action, isEnabled, press) => {
  expect(usdc(amount, base, solana)).toEqual({ action, isEnabled, press });
});

test("without a recipient dollars can move, but not be sent", () => {
  expect(usdc("10", "10", "10", false)).toMatchObject({ isEnabled: false, press: "nothing" });
  expect(usdc("15", "10", "10", false)).toMatchObject({ isEnabled: true, press: "move" });
});

test.each([
  ["300", "300", { action: "send", isEnabled: true, press: "review" }],
  ["300.01", "300", { action: "insufficient", isEnabled: false }],
  ["300", null, { action: "send", isEnabled: false, press: "nothing" }],
])("%s of a bitcoin balance of %s", (amount, balanceUsd, expected) => {
  const bridge = { needsBridge: false, insufficientTotal: false };
  expect(
    sendButtonOf({ amount, isUsdc: false, balanceUsd, hasRecipient: true, bridge }),
  ).toMatchObject(expected);
});

test.each([
  ["12.5", "USDC", null, "12.5"],
  ["100", "BTC", "50000", "0.002"],
  // Dollars are never sent as tokens.
  ["100", "BTC", null, ""],
  ["100", "NVDAX", "0", ""],
])("%s dollars of %s at %s", (amount, symbol, price, tokens) => {
  expect(tokensFor(amount, symbol, price)).toBe(tokens);
});
