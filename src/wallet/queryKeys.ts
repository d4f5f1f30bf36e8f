/** One part of a key: an address, a chain or a name, which may not be known yet. */
type Part = string | null | undefined;

/*
 * The query keys of what the wallet reads. A key of an address's funds must contain that address,
 * because `useRefreshBalances` finds such queries by it.
 */

export const balanceKeys = {
  portfolios: ["portfolio"],
  portfolio: (name: string, chainId: Part, owner: Part) => [
    ...balanceKeys.portfolios,
    name,
    chainId,
    owner,
  ],
  chainAssets: ["chainAssets"],
  chainAsset: (chainId: Part, symbol: string, owner: Part) => [
    ...balanceKeys.chainAssets,
    chainId,
    symbol,
    owner,
  ],
  multiChainBalances: ["multiChainBalance"],
  multiChainBalance: (chainId: Part, token: Part, owner: Part) => [
    ...balanceKeys.multiChainBalances,
    chainId,
    token,
    owner,
  ],
  tokenBalances: ["tokenBalance"],
  tokenBalance: (token: Part, owner: Part) => [...balanceKeys.tokenBalances, token, owner],
  tokenBalanceFull: (token: Part, owner: Part) => ["tokenBalanceFull", token, owner],
  nativeBalance: (owner: Part) => ["nativeBalance", owner],
};

export const tokenKeys = {
  supported: (chainId: Part) => ["token-supported", chainId ?? "all"],
  evmInfo: (token: Part) => ["evmTokenInfo", token],
  multiChainInfo: (token: Part, backendChain: Part) => ["multiChainTokenInfo", token, backendChain],
};

export const accountKeys = {
  smartAccount: (owner: Part) => ["smartAccount", owner],
  payeeFault: (chainId: string, address: string) => ["payeeFault", chainId, address],
  hasTokenAccounts: ["solana", "hasAta"],
  hasTokenAccount: (mint: Part, owner: Part) => [...accountKeys.hasTokenAccounts, mint, owner],
  feePaymentConfig: (chainType: string) => ["solana", "feePaymentConfig", chainType],
};
