import { useMemo } from "react";
import { maxAmountOf } from "./maxAmount";

interface MaxAmountInput {
  balance?: string | null | undefined;
  /** The number of decimals that the field accepts. */
  decimals: number;
  /** Subtracted from the balance. */
  reserve?: string | null | undefined;
}

export const useMaxAmount = ({ balance, decimals, reserve }: MaxAmountInput) =>
  useMemo(() => maxAmountOf(balance, decimals, reserve), [balance, decimals, reserve]);
