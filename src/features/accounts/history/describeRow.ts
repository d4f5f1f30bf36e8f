import type { AssetTransfer } from "@/core/indexer/transfers";
import { isStableCoin } from "@/i18n/format";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import {
  classifyTransfer,
  isSwapTransaction,
  type TransactionType,
  type TransferView,
} from "./classification";
import { buildSwapPair } from "./swapSides";
import { getTransactionTitle, getTransactionTypeIcon, type Translate } from "./transactionTitles";
import { formatTransferAmount, withSign } from "./transferAmount";

interface RowView extends TransferView {
  /** The symbol of the swap's other token. */
  counterpartySymbol?: string | undefined;
}

function titleOf(t: Translate, type: TransactionType, transfer: AssetTransfer, view: RowView) {
  const { token, accountAddress, counterpartySymbol } = view;
  if (isSwapTransaction(type)) {
    // Without its token a sale can't be told from a purchase.
    if (!token) return t("accountDetail.transactions.swap");
    const pair = buildSwapPair({
      ownSymbol: getTokenDisplaySymbol(token.symbol),
      ownIsStable: isStableCoin(token.symbol),
      counterpartySymbol: getTokenDisplaySymbol(counterpartySymbol),
    });
    if (pair) return t("accountDetail.transactions.swapPair", { pair });
  }
  return getTransactionTitle(t, type, { ...transfer, accountAddress });
}

/** What a row of the history says about a transfer. */
export function describeRow(t: Translate, transfer: AssetTransfer, view: RowView) {
  const { type, isIncoming } = classifyTransfer(transfer, view, "row");
  const { main, sub } = formatTransferAmount(transfer.amount, view.token);
  return {
    icon: getTransactionTypeIcon(type),
    title: titleOf(t, type, transfer, view),
    isIncoming,
    amount: withSign(isIncoming, main),
    dollarValue: sub,
  };
}
