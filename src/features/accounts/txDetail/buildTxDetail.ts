import type { TextKey } from "@/i18n/i18n";
import {
  classifyTransfer,
  isCardTransaction,
  isGrowthTransaction,
  isLuckyDrawTransaction,
  isSwapTransaction,
  type TransactionClassification,
  type TransactionType,
} from "../history/classification";
import {
  getTransactionTitle,
  type TitleAddresses,
  type Translate,
} from "../history/transactionTitles";
import { formatTransferAmount, signOf, withSign } from "../history/transferAmount";
import { buildLuckyDrawClaimed, buildLuckyDrawCreated } from "./luckyDraw";
import type { TxDetail, TxDetailVariant, TxFacts, TxVariantFacts } from "./model";
import { buildOnChainTransfer, explorerLinkOf } from "./onChainTransfer";
import { buildSwapOrder } from "./swapOrder";

export function resolveVariantFromTransactionType(type: TransactionType): TxDetailVariant {
  if (isSwapTransaction(type)) return "SWAP_ORDER";
  if (isCardTransaction(type)) return "CARD";
  if (type === "LUCKYDRAW_CREATE") return "LUCKY_DRAW_CREATED";
  return isLuckyDrawTransaction(type) ? "LUCKY_DRAW_CLAIMED" : "ON_CHAIN_TRANSFER";
}

const titles: Partial<Record<TransactionType, TextKey>> = {
  EXTERNAL_RECEIVE: "accountDetail.txDetail.title.transferIn",
  INTERNAL_RECEIVE: "accountDetail.txDetail.title.transferIn",
  EXTERNAL_SEND: "accountDetail.txDetail.title.transferOut",
  INTERNAL_SEND: "accountDetail.txDetail.title.transferOut",
  CARD_DEPOSIT: "accountDetail.txDetail.title.cardDeposit",
  CARD_WITHDRAWAL: "accountDetail.txDetail.title.cardWithdrawal",
  LUCKYDRAW_CREATE: "accountDetail.txDetail.title.luckyDrawCreated",
  LUCKYDRAW_PAYOUT: "accountDetail.txDetail.title.luckyDraw",
  LUCKYDRAW_CLAIM: "accountDetail.txDetail.title.luckyDrawClaimed",
  LUCKYDRAW_RETURN: "accountDetail.txDetail.title.luckyDrawReturn",
  FEE: "accountDetail.transactions.fee",
  CCTP_RECEIVE: "accountDetail.txDetail.title.cctpIn",
  CCTP_SEND: "accountDetail.txDetail.title.cctpOut",
};

export function resolveTxDetailTitle(
  t: Translate,
  { type, ...addresses }: TitleAddresses & { type: TransactionType },
) {
  if (isSwapTransaction(type)) return t("accountDetail.txDetail.title.orderDetails");
  if (!isGrowthTransaction(type)) return t(titles[type] ?? "accountDetail.txDetail.title.transfer");
  const title = getTransactionTitle(t, type, addresses);
  return t("accountDetail.txDetail.titleFormat", { title });
}

function buildVariant(
  t: Translate,
  facts: TxFacts,
  { type, isIncoming }: TransactionClassification,
): TxVariantFacts {
  switch (resolveVariantFromTransactionType(type)) {
    case "ON_CHAIN_TRANSFER":
      return buildOnChainTransfer(facts, isIncoming);
    case "SWAP_ORDER":
      return buildSwapOrder(facts, type);
    case "LUCKY_DRAW_CLAIMED":
      return buildLuckyDrawClaimed(t, facts, type);
    case "LUCKY_DRAW_CREATED":
      return buildLuckyDrawCreated(facts);
    case "CARD": {
      const direction = type === "CARD_DEPOSIT" ? "deposit" : "withdrawal";
      return { variant: "CARD", direction, ...explorerLinkOf(facts) };
    }
  }
}

export function buildTxDetail(t: Translate, facts: TxFacts): TxDetail {
  const { transfer, chainId, token, accountAddress } = facts;
  const { id, blockTimestamp, fromAddress, toAddress } = transfer;
  const classification = classifyTransfer(transfer, facts, "detail");
  const { type, isIncoming } = classification;
  const { main, sub } = formatTransferAmount(transfer.amount, token);
  return {
    id,
    chainId,
    status: "completed",
    blockTimestamp,
    isIncoming,
    amountSign: signOf(isIncoming),
    amountDisplay: withSign(isIncoming, main),
    amountSubDisplay: sub,
    title: resolveTxDetailTitle(t, { type, accountAddress, fromAddress, toAddress }),
    ...buildVariant(t, facts, classification),
  };
}
