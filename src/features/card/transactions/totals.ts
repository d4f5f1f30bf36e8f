import { groupTransactionsByType, type CardTransaction } from "./model";

const sum = (cents: number[]) => cents.reduce((total, amount) => total + amount, 0);

function amountsOf(transactions: CardTransaction[]) {
  const byType = groupTransactionsByType(transactions);
  return {
    spend: byType.spend.map(({ spend }) => spend.amount),
    collateral: byType.collateral.map(({ collateral }) => collateral.amount),
    payment: byType.payment.map(({ payment }) => payment.amount),
    fee: byType.fee.map(({ fee }) => fee.amount),
  };
}

const totalOf = (type: keyof ReturnType<typeof amountsOf>) => (transactions: CardTransaction[]) =>
  sum(amountsOf(transactions)[type]);

export const calculateTotalSpending = totalOf("spend");
export const calculateTotalCollateral = totalOf("collateral");
export const calculateTotalPayments = totalOf("payment");
export const calculateTotalFees = totalOf("fee");

/** In cents; only `net` has a sign. */
export type Totals = ReturnType<typeof calculateTotals>;

/** A purchase counts whatever its status, a declined one too. */
export function calculateTotals(transactions: CardTransaction[]) {
  const { spend, collateral } = amountsOf(transactions);
  const above = (amounts: number[]) => sum(amounts.filter((amount) => amount > 0));
  const below = (amounts: number[]) => above(amounts.map((amount) => -amount));
  return {
    spending: above(spend),
    refunds: below(spend),
    deposits: above(collateral),
    withdrawals: below(collateral),
    net: sum(collateral) - sum(spend),
  };
}
