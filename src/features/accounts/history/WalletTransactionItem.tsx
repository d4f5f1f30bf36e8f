import type { AddressLookupResult } from "@/core/addresses";
import type { Exchange } from "@/core/indexer/records";
import type { AssetTransfer } from "@/core/indexer/transfers";
import { useTranslation } from "@/i18n/i18n";
import { Icons } from "@/ui/icons";
import { describeRow } from "./describeRow";
import { EntryRow } from "./EntryRow";
import { useOwnAddress, useTransferTokens } from "./useTransferTokens";

interface WalletTransactionItemProps {
  transaction: AssetTransfer;
  fromAddressLookup?: AddressLookupResult | undefined;
  exchangeLookup?: Exchange | undefined;
  /** A growth vault, when the row stands in that account's history. */
  accountAddress?: string | undefined;
}

export function WalletTransactionItem({
  transaction,
  fromAddressLookup,
  exchangeLookup,
  accountAddress,
}: WalletTransactionItemProps) {
  const { t } = useTranslation();
  const ownAddress = useOwnAddress(transaction);
  const { token, otherToken } = useTransferTokens(transaction, exchangeLookup);
  const { icon, dollarValue, ...row } = describeRow(t, transaction, {
    ownAddress,
    accountAddress,
    token,
    vaultLookup: fromAddressLookup,
    counterpartySymbol: otherToken?.symbol,
  });
  return (
    <EntryRow
      {...row}
      icon={Icons[icon]}
      time={transaction.blockTimestamp}
      amountNote={dollarValue}
    />
  );
}
