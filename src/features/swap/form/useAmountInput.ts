import { useState } from "react";
import { emptyWhilePaying } from "@/ui/money/emptyWhilePaying";
import { acceptAmountText } from "./conversions";

export type InputMode = "usd" | "token";
export type AmountInput = ReturnType<typeof useAmountInput>;

const noTexts = { usd: "", token: "" };

/** The amount field's two texts. `soldMode` is the unit that the user pays in; the form starts in it. */
export function useAmountInput(soldMode: InputMode) {
  const [mode, setMode] = useState(soldMode);
  const [texts, setTexts] = useState(noTexts);
  return {
    mode,
    text: texts[mode],
    /** True when the user types what they want to get, and the form works out what that costs. */
    isReversed: mode !== soldMode,
    toggleMode: () => setMode(mode === "usd" ? "token" : "usd"),
    onChangeText: (typed: string) => {
      const text = acceptAmountText(typed);
      if (text !== undefined) setTexts((before) => ({ ...before, [mode]: text }));
    },
    empty: () => emptyWhilePaying(setTexts, texts, noTexts),
    fillMax: (amount: string) => {
      setMode(soldMode);
      setTexts({ usd: "", token: "", [soldMode]: amount });
    },
  };
}
