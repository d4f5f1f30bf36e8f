import { formatTokenAmount, lt, tokenToUsdValue } from "@/i18n/format";
import { getBlockExplorerTxUrl, getCctpDomainDisplayName, getChainConfig } from "@/wallet/chains";
import { flagsOf, OwnerType } from "../history/classification";
import type { CctpFacts, ExplorerLink, OnChainTransfer, TxFacts } from "./model";

export const explorerLinkOf = ({ transfer, chainId }: TxFacts): ExplorerLink => ({
  txHash: transfer.transactionHash,
  explorerUrl: getBlockExplorerTxUrl(chainId, transfer.transactionHash),
});

export const formatCctpFee = (baseUnits: string) => `${formatTokenAmount(baseUnits, 6)} USDC`;

const feeOf = (baseUnits: string | null | undefined) =>
  baseUnits ? formatCctpFee(baseUnits) : null;
const networkOf = (domain: number | undefined) =>
  getCctpDomainDisplayName(domain).toUpperCase() || null;

/** The far side of a move and its fee are known from the burn or the claim only. */
const cctpOf = ({ burn, claim }: TxFacts, network: string, isIncoming: boolean): CctpFacts => ({
  fromNetwork: isIncoming ? networkOf(claim?.sourceDomain) : network,
  toNetwork: isIncoming ? network : networkOf(burn?.destinationDomain),
  maxFee: isIncoming ? null : feeOf(burn?.maxFee),
  moveFee: isIncoming ? feeOf(claim?.feeCollected) : null,
});

/**
 * Strangers send a fraction of a cent from an address that looks like a friend's, so that it stands in the
 * history when the user next wants to pay that friend.
 */
function isBait({ transfer, token }: TxFacts) {
  const dollars = token && tokenToUsdValue(transfer.amount, token.decimals, token.priceUsd);
  const isStranger = transfer.fromZorviAddressOwnerType !== OwnerType.User;
  return isStranger && dollars != null && lt(dollars, "0.01");
}

export function buildOnChainTransfer(facts: TxFacts, isIncoming: boolean): OnChainTransfer {
  const { transfer, chainId } = facts;
  const network = (getChainConfig(chainId)?.name ?? chainId).toUpperCase();
  const { isCCTP, isMorpho } = flagsOf(transfer, facts);
  return {
    variant: "ON_CHAIN_TRANSFER",
    network,
    counterpartyAddress: (isIncoming ? transfer.fromAddress : transfer.toAddress) || null,
    isUnsafeToPay: isMorpho || (isIncoming && isBait(facts)),
    cctp: isCCTP ? cctpOf(facts, network, isIncoming) : null,
    ...explorerLinkOf(facts),
  };
}
