import { truncateHash } from "@/core/text";
import { getBlockExplorerTxUrl, resolveActiveChainId } from "@/wallet/chains";
import { cryptoSideOf, knownAmount, type OnramperTransactionStatus } from "../intents/model";
import { parseOnramperTokenId } from "../tokens";

export const capitalize = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** The texts of the detail screen. One that the provider gave no value for is undefined. */
export function describeTrade(trade: OnramperTransactionStatus["onramperResponse"]) {
  const { targetCurrency, onramp, paymentMethod, walletAddress, transactionHash } = trade;
  const isSale = trade.transactionType === "sell";
  const { cryptoId, amount } = cryptoSideOf(trade, isSale);
  const token = parseOnramperTokenId(cryptoId);
  const symbol = token?.symbol ?? (cryptoId.toUpperCase() || "USDC");
  const fiat = isSale ? knownAmount(trade.outAmount) : undefined;
  const chainPrefix = token ? `${capitalize(token.chainId)}: ` : "";
  return {
    amount: `${amount === undefined ? "--" : `${isSale ? "-" : "+"}${amount}`} ${symbol}`,
    fiat:
      fiat !== undefined && targetCurrency
        ? `≈ ${fiat} ${targetCurrency.toUpperCase()}`
        : undefined,
    provider: onramp ? capitalize(onramp) : "Onramper",
    paymentMethod: paymentMethod ? capitalize(paymentMethod) : undefined,
    wallet: walletAddress ? chainPrefix + truncateHash(walletAddress) : undefined,
    explorerUrl:
      token && transactionHash
        ? getBlockExplorerTxUrl(resolveActiveChainId(token.chainId), transactionHash)
        : undefined,
  };
}
