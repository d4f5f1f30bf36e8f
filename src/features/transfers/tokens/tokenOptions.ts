import { gt, plus } from "@/i18n/format";
import { CryptoIcon, getTokenDisplayName } from "@/i18n/tokens";
import { getChainConfig, getDefaultChainId, getSolanaChainId, type ChainId } from "@/wallet/chains";
import { STOCK_CONFIGS } from "@/wallet/tokens/stocks";
import baseUsdc from "../../../../assets/tokens/usdc-base.svg";
import solanaUsdc from "../../../../assets/tokens/usdc-solana.svg";

/** In dollars; undefined until it is known, and null without a price. */
type BalanceUsd = string | null | undefined;

/** A token that the user can send or give away. */
export interface TokenOption {
  /** "usd", "usdc-base", "usdc-solana", "btc-base", or a stock's symbol as in "nvdax-solana". */
  id: string;
  /** The chain that the option pays on. */
  chainId: ChainId;
  symbol: string;
  /** In the picker. */
  label: string;
  /** On other screens. */
  displayName: string;
  icon: number;
  balanceUsd?: BalanceUsd;
  section: "cash" | "bitcoin" | "stocks";
  isParent?: true;
  isChild?: true;
  parentId?: string;
}

interface TokenBalances {
  /** Whether the environment works with a chain of that kind. */
  hasEVM: boolean;
  hasSolana: boolean;
  baseUsdcBalanceUsd?: BalanceUsd;
  solanaUsdcBalanceUsd?: BalanceUsd;
  btcBalanceUsd?: BalanceUsd;
  /** By symbol. */
  stockBalances?: Partial<Record<string, string | null>> | undefined;
}

/** USD is sent from the chain with the larger balance. */
export const getPreferredUsdChainId = (base: BalanceUsd, solana: BalanceUsd): ChainId =>
  gt(base || "0", solana || "0") ? getDefaultChainId() : getSolanaChainId();

/** Unknown while either balance is. */
const sumOf = (base: BalanceUsd, solana: BalanceUsd) =>
  base && solana ? plus(base, solana) : null;

export function buildLuckyDrawTokenOptions({
  hasEVM,
  hasSolana,
  baseUsdcBalanceUsd: base,
  solanaUsdcBalanceUsd: solana,
  btcBalanceUsd,
  stockBalances = {},
}: TokenBalances): TokenOption[] {
  const evmChainId = getDefaultChainId();
  const solanaChainId = getSolanaChainId();
  const usdc = { symbol: "USDC", displayName: "USDC", section: "cash" } as const;
  const usdcOn = (chainId: ChainId, fallback: string) => ({
    ...usdc,
    chainId,
    label: `USDC on ${getChainConfig(chainId)?.name ?? fallback}`,
    isChild: true as const,
    parentId: "usd",
  });
  const bitcoin = getTokenDisplayName("BTC", "Bitcoin");

  const options: (TokenOption | false)[] = [
    (hasEVM || hasSolana) && {
      ...usdc,
      id: "usd",
      chainId: getPreferredUsdChainId(base, solana),
      label: "USD",
      icon: CryptoIcon.USDC,
      balanceUsd: sumOf(base, solana),
      isParent: true,
    },
    hasEVM && {
      ...usdcOn(evmChainId, "Base"),
      id: "usdc-base",
      icon: baseUsdc,
      balanceUsd: base,
    },
    hasSolana && {
      ...usdcOn(solanaChainId, "Solana"),
      id: "usdc-solana",
      icon: solanaUsdc,
      balanceUsd: solana,
    },
    hasEVM && {
      id: "btc-base",
      chainId: evmChainId,
      symbol: "BTC",
      label: bitcoin,
      displayName: bitcoin,
      icon: CryptoIcon.BTC,
      balanceUsd: btcBalanceUsd,
      section: "bitcoin",
    },
    ...(hasSolana ? STOCK_CONFIGS : []).map(({ symbol, name, icon, chainId }): TokenOption => {
      const label = getTokenDisplayName(symbol, name);
      return {
        id: `${symbol.toLowerCase()}-solana`,
        chainId,
        symbol,
        label,
        displayName: label,
        icon,
        balanceUsd: stockBalances[symbol],
        section: "stocks",
      };
    }),
  ];
  return options.filter((option) => option !== false);
}
