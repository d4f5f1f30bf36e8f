import { formatTransactionAmount } from "@/i18n/format";
import { isCollateralTransaction, isSpendTransaction, type CardTransaction } from "./model";

export const merchantOf = (transaction: CardTransaction) =>
  isSpendTransaction(transaction)
    ? transaction.spend.enrichedMerchantName || transaction.spend.merchantName
    : undefined;

/** The key of a record's kind under "spend.card.transaction.types". */
export function kindOf(transaction: CardTransaction) {
  if (isSpendTransaction(transaction)) {
    return transaction.spend.amount < 0 ? "refund" : "productPurchase";
  }
  if (!isCollateralTransaction(transaction)) return "transaction";
  return transaction.collateral.amount > 0 ? "deposit" : "withdrawal";
}

function centsOf(transaction: CardTransaction) {
  if (isSpendTransaction(transaction)) return transaction.spend.amount;
  return isCollateralTransaction(transaction) ? transaction.collateral.amount : 0;
}

export function rowAmountOf(transaction: CardTransaction) {
  const isMoneyIn = ["refund", "deposit"].includes(kindOf(transaction));
  return { isMoneyIn, text: formatTransactionAmount(centsOf(transaction), isMoneyIn) };
}

/** Unlike a row, the detail screen writes a purchase of zero, a card check, with a plus. */
export function detailAmountOf(transaction: CardTransaction) {
  const cents = centsOf(transaction);
  const isPlus = isCollateralTransaction(transaction) ? cents > 0 : cents <= 0;
  return formatTransactionAmount(cents, isPlus);
}
