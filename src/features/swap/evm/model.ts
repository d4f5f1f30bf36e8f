import type { Address, Hex } from "viem";
import type { ChainId } from "@/wallet/chains";
import type { QuoteFigures } from "../quoteFigures";

export interface EvmSwapParams {
  chainId: ChainId;
  sellToken: Address;
  buyToken: Address;
  /** In base units, like every amount here. */
  sellAmount: bigint;
  /** Receives the bought tokens. */
  userAddress: Address;
  /** A fraction: 0.005 is 0.5 %. */
  slippagePercentage?: number | undefined;
}

export interface EvmSwapQuote extends QuoteFigures {
  sellToken: Address;
  buyToken: Address;
  source: "aerodrome" | "uniswapV3";
  /** Names the pool, such as "Uniswap V3 (0.3%)". The transaction is built for that pool. */
  route?: string | undefined;
}

export interface EvmSwapTransaction {
  /** The router. */
  to: Address;
  data: Hex;
  value: bigint;
  gas: bigint;
  quote: EvmSwapQuote;
}

export enum SwapErrorCode {
  INVALID_PARAMS = "INVALID_PARAMS",
  INSUFFICIENT_LIQUIDITY = "INSUFFICIENT_LIQUIDITY",
  INSUFFICIENT_BALANCE = "INSUFFICIENT_BALANCE",
  PRICE_IMPACT_TOO_HIGH = "PRICE_IMPACT_TOO_HIGH",
  SLIPPAGE_TOO_HIGH = "SLIPPAGE_TOO_HIGH",
  QUOTE_FAILED = "QUOTE_FAILED",
  APPROVAL_FAILED = "APPROVAL_FAILED",
  SWAP_FAILED = "SWAP_FAILED",
  NETWORK_ERROR = "NETWORK_ERROR",
  TIMEOUT = "TIMEOUT",
  UNSUPPORTED_CHAIN = "UNSUPPORTED_CHAIN",
}

export class SwapError extends Error {
  override name = "SwapError";

  constructor(
    message: string,
    readonly code: SwapErrorCode,
    /** The underlying error. */
    readonly details?: unknown,
  ) {
    super(message);
  }
}
