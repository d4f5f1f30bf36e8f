import { useMemo } from "react";
import { maxAmountOf } from "./maxAmount";

interface MaxAmountInput {
  balance?: string | null | undefined;
  /** How many places the field takes. */
  decimals: number;
  /** What is kept back. */
  reserve?: string | null | undefined;
}

export const useMaxAmount = ({ balance, decimals, reserve }: MaxAmountInput) =>
  useMemo(() => maxAmountOf(balance, decimals, reserve), [balance, decimals, reserve]);
