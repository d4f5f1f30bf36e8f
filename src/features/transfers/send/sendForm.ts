import { withDecimalPoint } from "@/i18n/amount";
import { gt, isPositive, isValidNumber } from "@/i18n/format";
import type { BridgeInfo } from "../bridge/bridgeInfo";

/** The amount after a change of its field: the new text's digits, or the old amount where they make none. */
export function typeAmount(before: string, text: string, maxDecimals = 6): string {
  const amount = withDecimalPoint(text).replace(/[^\d.]/g, "");
  const [, fraction = "", ...more] = amount.split(".");
  return more.length > 0 || fraction.length > maxDecimals ? before : amount;
}

interface SendForm {
  /** In dollars, as typed. */
  amount: string;
  bridge: BridgeInfo;
  isUsdc: boolean;
  /** Of any other asset, in dollars; null while nobody knows it. */
  balanceUsd: string | null;
  /** Somebody is chosen, and can be paid on the chain. */
  hasRecipient: boolean;
}

interface SendButton {
  action: "insufficient" | "move" | "send";
  isEnabled: boolean;
  /** What a press does. With an amount that is none yet it does nothing. */
  press: "move" | "review" | "nothing";
}

/** What the main button says and does. An unknown balance makes it wait: it is no reason to refuse or to move. */
export function sendButtonOf({
  amount,
  bridge,
  isUsdc,
  balanceUsd,
  hasRecipient,
}: SendForm): SendButton {
  const isValid = isValidNumber(amount) && isPositive(amount);
  const isUnknown = isValid && (isUsdc ? bridge.isUnknown === true : balanceUsd === null);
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
