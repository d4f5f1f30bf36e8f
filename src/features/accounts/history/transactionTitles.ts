import type { i18n, TextKey } from "@/i18n/i18n";
import type { IconName } from "@/ui/icons";
import { resolveGrowthVaultLabel } from "../growthAccounts";
import { isGrowthTransaction, type TransactionType } from "./classification";

export type Translate = typeof i18n.t;

const kinds = {
  EXTERNAL_RECEIVE: ["externalReceive", "icWallet"],
  EXTERNAL_SEND: ["externalSend", "icWallet"],
  INTERNAL_RECEIVE: ["internalReceive", "chevronDown"],
  INTERNAL_SEND: ["internalSend", "chevronUp"],
  CARD_WITHDRAWAL: ["cardWithdrawal", "creditCardVisa"],
  CARD_DEPOSIT: ["cardDeposit", "creditCardVisa"],
  LUCKYDRAW_CREATE: ["luckyDrawCreate", "icGift"],
  LUCKYDRAW_PAYOUT: ["luckyDraw", "icGift"],
  LUCKYDRAW_CLAIM: ["luckyDrawClaim", "icGift"],
  LUCKYDRAW_RETURN: ["luckyDrawReturn", "icGift"],
  SWAP_BUY_IN: ["swapBuy", "icWallet"],
  SWAP_BUY_OUT: ["swapBuy", "icWallet"],
  SWAP_SELL_IN: ["swapSell", "icWallet"],
  SWAP_SELL_OUT: ["swapSell", "icWallet"],
  FEE: ["fee", "icWallet"],
  CCTP_RECEIVE: ["receivedMove", "icWallet"],
  CCTP_SEND: ["sentMove", "icWallet"],
  GROWTH_DEPOSIT: ["transferToGrowthAccount", "vaultDollar"],
  GROWTH_WITHDRAW: ["transferFromGrowthAccount", "vaultDollar"],
  UNKNOWN: ["unknown", "dataExchange"],
} as const satisfies Record<TransactionType, [text: string, icon: IconName]>;

export const getTransactionTypeI18nKey = (type: TransactionType): TextKey =>
  `accountDetail.transactions.${kinds[type][0]}`;

export const getTransactionTypeIcon = (type: TransactionType): IconName => kinds[type][1];

export interface TitleAddresses {
  accountAddress?: string | undefined;
  fromAddress?: string | null | undefined;
  toAddress?: string | null | undefined;
}

export function getTransactionTitle(
  t: Translate,
  type: TransactionType,
  { accountAddress, fromAddress, toAddress }: TitleAddresses,
) {
  const key = getTransactionTypeI18nKey(type);
  if (!isGrowthTransaction(type)) return t(key);
  const isSeenFromVault = resolveGrowthVaultLabel(accountAddress, accountAddress) !== "";
  if (!isSeenFromVault) return t(key, { label: resolveGrowthVaultLabel(fromAddress, toAddress) });
  return type === "GROWTH_DEPOSIT"
    ? t("accountDetail.transactions.transferFromCashAccount")
    : t("accountDetail.transactions.transferToCashAccount");
}
