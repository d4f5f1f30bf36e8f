import { withDecimalPoint } from "@/i18n/amount";
import { gt, isPositive, isValidNumber } from "@/i18n/format";
import type { BridgeInfo } from "../bridge/bridgeInfo";

/** The amount after an edit. Input with a second point or too many decimals keeps the old amount. */
export function typeAmount(before: string, text: string, maxDecimals = 6): string {
  const amount = withDecimalPoint(text).replace(/[^\d.]/g, "");
  const [, fraction = "", ...more] = amount.split(".");
  return more.length > 0 || fraction.length > maxDecimals ? before : amount;
}

interface SendForm {
  /** In dollars. */
  amount: string;
  bridge: BridgeInfo;
  isUsdc: boolean;
  /** The dollar balance of an asset other than USDC; null or undefined while it is unknown. */
  balanceUsd: string | null | undefined;
  /** A recipient is selected and has an address on the chain. */
  hasRecipient: boolean;
}

interface SendButton {
  action: "insufficient" | "move" | "send";
  isEnabled: boolean;
  /** What a press does. It does nothing while the amount is not a positive number. */
  press: "move" | "review" | "nothing";
}

/** The main button's state. An unknown balance disables it, and never reads as insufficient. */
export function sendButtonOf({
  amount,
  bridge,
  isUsdc,
  balanceUsd,
  hasRecipient,
}: SendForm): SendButton {
  const isValid = isValidNumber(amount) && isPositive(amount);
  const isUnknown = isValid && (isUsdc ? bridge.isUnknown === true : balanceUsd == null);
  const isInsufficient =
    isValid && (isUsdc ? bridge.insufficientTotal : gt(amount, balanceUsd ?? amount));
  if (isInsufficient) return { action: "insufficient", isEnabled: false, press: "nothing" };
  const isReady = amount !== "" && !isUnknown;
  if (bridge.needsBridge) return { action: "move", isEnabled: isReady, press: "move" };
  return {
    action: "send",
    isEnabled: isReady && hasRecipient,
    press: isReady && hasRecipient && isValid ? "review" : "nothing",
  };
}
