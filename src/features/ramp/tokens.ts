import type { ChainId } from "@/wallet/chains";

export const ONRAMPER_DEFAULT_CRYPTO = "usdc_base";

/** The provider's crypto ids. The reverse lookup takes the first match, so main nets come first. */
export const ONRAMPER_TOKEN_MAP = new Map<`${string}:${ChainId}`, string>([
  ["USDC:base", "usdc_base"],
  ["USDC:base-sepolia", "usdc_base"],
  ["USDC:solana", "usdc_solana"],
  ["USDC:solana-devnet", "usdc_solana"],
]);

export const getOnramperTokenId = (symbol: string, chainId: string) =>
  ONRAMPER_TOKEN_MAP.get(`${symbol}:${chainId as ChainId}`);

/** Always names the main net; `resolveActiveChainId` gives the running environment's chain. */
export function parseOnramperTokenId(cryptoId: string) {
  const row = [...ONRAMPER_TOKEN_MAP].find(([, id]) => id === cryptoId);
  if (!row) return undefined;
  const [symbol, chainId] = row[0].split(":") as [string, ChainId];
  return { symbol, chainId };
}
