import { AssetTransfersOrderBy, type WalletTransactionsOptions } from "@/core/indexer/transfers";
import { CryptoIcon } from "@/i18n/tokens";
import type { usePortfolio } from "@/wallet/balances/portfolio";
import { getChainConfig, getDefaultChainId, getSolanaChainId, type ChainId } from "@/wallet/chains";
import baseUsdcIcon from "../../../../assets/tokens/usdc-base.svg";
import solanaUsdcIcon from "../../../../assets/tokens/usdc-solana.svg";

/** The cash account is shown for both chains together, or for one of them. */
export type UsdcOption = "total" | "base" | "solana";

export interface UsdcView {
  label: string;
  icon: number;
  chainId: ChainId | undefined;
  balanceUsd: string | null | undefined;
  tokenAddress: string | undefined;
}

type Cash = Pick<ReturnType<typeof usePortfolio>, "usdc" | "solanaUsdc" | "totalUsdcBalance">;

export function usdcViewsOf({
  usdc,
  solanaUsdc,
  totalUsdcBalance,
}: Cash): Record<UsdcOption, UsdcView> {
  const onChain = (chainId: ChainId, name: string, icon: number, asset: Cash["usdc"]) => ({
    label: `USDC on ${getChainConfig(chainId)?.name ?? name}`,
    icon,
    chainId,
    balanceUsd: asset?.balanceUsd,
    tokenAddress: asset?.tokenAddress,
  });
  return {
    total: {
      label: "USD",
      icon: CryptoIcon.USDC,
      chainId: undefined,
      balanceUsd: totalUsdcBalance,
      tokenAddress: usdc?.tokenAddress,
    },
    base: onChain(getDefaultChainId(), "Base", baseUsdcIcon, usdc),
    solana: onChain(getSolanaChainId(), "Solana", solanaUsdcIcon, solanaUsdc),
  };
}

/** The user's wallet and the USDC token on one chain, as far as they have loaded. */
interface ChainAddresses {
  wallet: string | undefined;
  token: string | undefined;
}

const known = (...addresses: (string | undefined)[]) =>
  addresses.filter((address): address is string => Boolean(address));

/** The indexer compares exactly: it keeps Base's addresses in lower case and Solana's as they are. */
export function cashHistoryFilter(
  option: UsdcOption,
  chains: Record<"base" | "solana", ChainAddresses>,
): WalletTransactionsOptions {
  const { solana } = chains;
  const base = {
    wallet: chains.base.wallet?.toLowerCase(),
    token: chains.base.token?.toLowerCase(),
  };
  const orderBy = [AssetTransfersOrderBy.BlockTimestampDesc];
  if (option === "total") {
    const walletAddresses = known(base.wallet, solana.wallet);
    const tokenAddresses = known(base.token, solana.token);
    const enabled = walletAddresses.length > 0 && tokenAddresses.length > 0;
    return { walletAddresses, tokenAddresses, orderBy, enabled };
  }
  const { wallet, token } = option === "base" ? base : solana;
  return {
    walletAddress: wallet,
    tokenAddresses: known(token),
    orderBy,
    enabled: Boolean(wallet && token),
  };
}
