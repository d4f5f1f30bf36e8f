import type { TokenOption } from "@/features/transfers/tokens/tokenOptions";
import { isBtcToken } from "@/i18n/tokens";
import type { ChainId } from "@/wallet/chains";

export interface VaultSelection {
  /** The id of a token option. */
  selectedTokenId: string;
  selectedChainId: ChainId;
  selectedSymbol: string;
}

type Option = Pick<TokenOption, "id" | "chainId" | "symbol">;

/** The options and the wallet's assets know Bitcoin as "BTC", the registry as "cbBTC". */
export const optionSymbolOf = (symbol: string) =>
  isBtcToken(symbol) ? "BTC" : symbol.toUpperCase();

interface InitialToken {
  tokenOptions: Option[];
  initialTokenSymbol?: string | undefined;
  initialChainId?: ChainId | null | undefined;
  evmChainId: ChainId;
}

export function buildVaultSelection({
  tokenOptions,
  initialTokenSymbol,
  initialChainId,
  evmChainId,
}: InitialToken): VaultSelection {
  const symbol = optionSymbolOf(initialTokenSymbol || "USDC");
  const matches =
    symbol === "USDC" ? [] : tokenOptions.filter((option) => option.symbol === symbol);
  const match = matches.find(({ chainId }) => chainId === initialChainId) ?? matches[0];
  return {
    selectedTokenId: match?.id ?? "usd",
    selectedChainId: match?.chainId ?? initialChainId ?? evmChainId,
    selectedSymbol: match?.symbol ?? "USDC",
  };
}

export const getVaultAssetSymbolsForChain = (options: Option[], chainId: ChainId) => [
  ...new Set(options.filter((option) => option.chainId === chainId).map(({ symbol }) => symbol)),
];
