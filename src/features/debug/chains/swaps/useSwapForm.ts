import { useState } from "react";
import { toast } from "@/ui/toast/toast";
import { baseUnitsOf } from "@/wallet/payments/baseUnits";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import { failureText } from "../../failure";
import { NOT_CONFIRMED } from "../../payments";

export interface SwapToken {
  symbol: string;
  address: string;
  decimals: number;
}

export type SwapForm = ReturnType<typeof useSwapForm>;

function unitsOf(text: string, decimals: number) {
  try {
    return baseUnitsOf(text, decimals);
  } catch {
    return undefined;
  }
}

/** The direction and the amount of a swap demo, and what becomes of them when a swap ends. */
export function useSwapForm(first: SwapToken, second: SwapToken) {
  const [isReversed, setIsReversed] = useState(false);
  const [text, setText] = useState("");
  const [sell, buy] = isReversed ? [second, first] : [first, second];
  return {
    sell,
    buy,
    text,
    setText,
    /** In base units; undefined unless the text is a positive number. */
    amount: unitsOf(text, sell.decimals),
    switchDirection: () => {
      setIsReversed(!isReversed);
      setText("");
    },
    onSuccess: ({ hash }: { hash: string }) => {
      toast.success("Swap Successful", `Transaction: ${hash.slice(0, 10)}...`);
      setText("");
    },
    onError: (error: Error) => {
      if (!(error instanceof OutcomeUnknown)) {
        return toast.error("Swap Failed", failureText(error, "Swap failed"));
      }
      toast.info(NOT_CONFIRMED, error.message);
      setText("");
    },
  };
}
