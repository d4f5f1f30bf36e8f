export const TRANSACTION_TYPES = ["spend", "collateral", "payment", "fee", "transfer"] as const;
export type TransactionType = (typeof TRANSACTION_TYPES)[number];

/** Amounts are signed cents throughout. */
interface Details {
  spend: {
    /** Above zero a purchase, below zero a refund. */
    amount: number;
    status: string;
    merchantName?: string;
    merchantCategory?: string;
    merchantCategoryCode?: unknown;
    enrichedMerchantName?: string;
    enrichedMerchantCategory?: string;
    enrichedMerchantIcon?: string;
    authorizedAt?: string;
    postedAt?: string;
  };
  /** Above zero a deposit, otherwise a withdrawal. */
  collateral: { amount: number; memo?: string; postedAt?: string };
  payment: { amount: number; status: string };
  fee: { amount: number };
  transfer: unknown;
}

/** A record carries the one detail that its type names. */
export type TransactionOf<Type extends TransactionType> = Type extends unknown
  ? { id: string; type: Type } & Pick<Details, Type>
  : never;

export type CardTransaction = TransactionOf<TransactionType>;

/** The kinds that the screens list. */
export type ListedTransaction = TransactionOf<"spend" | "collateral">;

export const isOfType =
  <Type extends TransactionType>(type: Type) =>
  (transaction: CardTransaction): transaction is Extract<CardTransaction, { type: Type }> =>
    transaction.type === type;

export const isSpendTransaction = isOfType("spend");
export const isCollateralTransaction = isOfType("collateral");
export const isPaymentTransaction = isOfType("payment");
export const isFeeTransaction = isOfType("fee");
export const isTransferTransaction = isOfType("transfer");

export const isListed = (transaction: CardTransaction): transaction is ListedTransaction =>
  isSpendTransaction(transaction) || isCollateralTransaction(transaction);

export const groupTransactionsByType = (transactions: CardTransaction[]) => ({
  spend: transactions.filter(isSpendTransaction),
  collateral: transactions.filter(isCollateralTransaction),
  payment: transactions.filter(isPaymentTransaction),
  fee: transactions.filter(isFeeTransaction),
  transfer: transactions.filter(isTransferTransaction),
});

export function getTransactionDetails(transaction: CardTransaction) {
  if (!TRANSACTION_TYPES.includes(transaction.type)) throw new Error("Unknown transaction type");
  return (transaction as Partial<Details>)[transaction.type];
}

export const isTransactionPending = (transaction: CardTransaction) =>
  isPaymentTransaction(transaction) && transaction.payment.status === "pending";

export const getMerchantInfo = ({ spend }: TransactionOf<"spend">) => ({
  name: spend.merchantName,
  category: spend.merchantCategory,
  categoryCode: spend.merchantCategoryCode,
  enrichedName: spend.enrichedMerchantName,
  enrichedCategory: spend.enrichedMerchantCategory,
  enrichedIcon: spend.enrichedMerchantIcon,
});
