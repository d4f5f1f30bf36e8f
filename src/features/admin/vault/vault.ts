import { getBackendChainName, getChainIdFromBackendName, getDefaultChainId } from "@/wallet/chains";
import { isBaseUnits } from "../campaigns/figures";
import { isTokenTier, type PrizeEdit, type PrizeTokenInfo } from "../campaigns/prizeAmount";
import { buildVaultSelection, optionSymbolOf, type VaultSelection } from "./selection";
import type { PrizeTokens } from "./usePrizeTokens";

export interface VaultAccount {
  /** The backend's name of the chain. */
  chain: string;
  address: string;
}

/** What a saved campaign says about its vault and its first token prize. */
export interface VaultSource {
  status: string;
  accounts: VaultAccount[];
  chainType: string | null | undefined;
  tokenSymbol: string | undefined;
  tokenAddress: string | null | undefined;
}

export type Vault = ReturnType<typeof vaultOf>;

/** The selected token and the vault that holds it. Until one is picked, that is the saved prize's. */
export function vaultOf(
  source: VaultSource,
  tokens: PrizeTokens,
  picked: VaultSelection | undefined,
  tiers: PrizeEdit[],
) {
  const { accounts } = source;
  const evmChainId = getDefaultChainId();
  const initialChainId = getChainIdFromBackendName(source.chainType);
  const lookupChainId =
    initialChainId ?? getChainIdFromBackendName(accounts[0]?.chain) ?? evmChainId;
  const initialTokenSymbol =
    source.tokenSymbol ?? tokens.find(lookupChainId, { address: source.tokenAddress })?.symbol;
  const selection =
    picked ??
    buildVaultSelection({
      tokenOptions: tokens.options,
      initialTokenSymbol,
      initialChainId,
      evmChainId,
    });

  const { selectedChainId: chainId, selectedSymbol: symbol } = selection;
  const chainType = getBackendChainName(chainId);
  // Two tokens can share a symbol; then the one that the tiers name is meant.
  const tier = tiers.find((one) => isTokenTier(one) && one.chainType === chainType);
  const fits = tier && optionSymbolOf(tier.tokenSymbol) === symbol;
  const token = tokens.find(chainId, { address: fits ? tier.rewardTokenAddress : null, symbol });
  const address = accounts.findLast(({ chain }) => chain === chainType)?.address;

  return {
    tokens,
    accounts,
    status: source.status,
    initialTokenSymbol,
    selection,
    token,
    /** The only address that may be paid. Undefined when the selected chain has no vault. */
    address,
    /** The address whose balances are shown. */
    targetAddress: address ?? accounts[0]?.address ?? "",
  };
}

export interface PoolPrize {
  rewardAssetType: string;
  rewardTokenAddress?: unknown;
  rewardAmount: string;
  winners?: number | null | undefined;
}

/** The base units that all winners of the token get together. */
export const poolOf = (prizes: PoolPrize[], token: PrizeTokenInfo | null) =>
  prizes
    .filter(
      (prize) =>
        isTokenTier(prize) &&
        prize.rewardTokenAddress === token?.tokenAddress &&
        isBaseUnits(prize.rewardAmount),
    )
    .reduce(
      (sum, { rewardAmount, winners }) => sum + BigInt(rewardAmount) * BigInt(winners ?? 1),
      0n,
    );
