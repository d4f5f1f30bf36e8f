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
  });
  return {
    total: {
      label: "USD",
      icon: CryptoIcon.USDC,
      chainId: undefined,
      balanceUsd: totalUsdcBalance,
    },
    base: onChain(getDefaultChainId(), "Base", baseUsdcIcon, usdc),
    solana: onChain(getSolanaChainId(), "Solana", solanaUsdcIcon, solanaUsdc),
  };
}
