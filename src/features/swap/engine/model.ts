import { rawMessageOf } from "@/core/api/errors";
import type { ChainId, NetworkType } from "@/wallet/chains";
import { OutcomeUnknown } from "@/wallet/payments/outcomes";
import type { EvmSwapQuote } from "../evm/model";
import type { QuoteFigures } from "../quoteFigures";
import type { RaydiumSwapQuote } from "../solana/client";

/** Tokens are contract or mint addresses. */
export interface SwapTokenPair {
  chainId: ChainId;
  sellToken: string;
  sellSymbol: string;
  sellDecimals: number;
  buyToken: string;
  buySymbol: string;
  buyDecimals: number;
}

interface QuoteOf<Network extends NetworkType, Raw> extends QuoteFigures {
  networkType: Network;
  chainId: ChainId;
  sellToken: string;
  buyToken: string;
  source: string;
  route?: string | undefined;
  timestamp: number;
  /** The provider's own quote, from which the transaction is built. */
  _raw: Raw;
}

export type EvmQuote = QuoteOf<"EVM", EvmSwapQuote>;
export type SolanaQuote = QuoteOf<"SOLANA", RaydiumSwapQuote>;
export type SwapQuote = EvmQuote | SolanaQuote;

export type SwapStatus =
  "idle" | "fetching-quote" | "quote-error" | "quote-ready" | "executing" | "success" | "error";

/** What the chain shows to have moved. An amount that wasn't measured is absent. */
export interface SwapOutcome {
  /** Includes the swap fee and the network cost. */
  actualSellAmount?: bigint;
  actualBuyAmount?: bigint;
}

export interface SwapResult extends SwapOutcome {
  /** The transaction's hash; on Solana its signature. */
  hash: string;
  userOpHash?: string | undefined;
  /** The executed quote. On Solana it sells less than the shown one when a network cost was due. */
  quote: SwapQuote;
  networkType: NetworkType;
  chainId: ChainId;
}

export enum UnifiedSwapErrorCode {
  INVALID_PARAMS = "INVALID_PARAMS",
  INSUFFICIENT_FUNDS = "INSUFFICIENT_FUNDS",
  NO_ROUTE = "NO_ROUTE",
  QUOTE_FAILED = "QUOTE_FAILED",
  APPROVAL_FAILED = "APPROVAL_FAILED",
  EXECUTION_FAILED = "EXECUTION_FAILED",
  UNSUPPORTED_CHAIN = "UNSUPPORTED_CHAIN",
  WALLET_NOT_CONNECTED = "WALLET_NOT_CONNECTED",
  USER_REJECTED = "USER_REJECTED",
  UNKNOWN = "UNKNOWN",
}

export class UnifiedSwapError extends Error {
  override name = "UnifiedSwapError";

  constructor(
    message: string,
    readonly code: UnifiedSwapErrorCode,
    readonly details?: unknown,
  ) {
    super(message);
  }
}

export type SwapFailure = Pick<UnifiedSwapError, "message" | "code" | "details">;

export const swapFailureOf = (error: unknown): SwapFailure => ({
  message: rawMessageOf(error, ""),
  code: UnifiedSwapErrorCode.EXECUTION_FAILED,
  details: error instanceof UnifiedSwapError ? error.details : error,
});

/** The swap has left the device and may still land, so it must not be offered again. */
export const isUnconfirmed = ({ details }: SwapFailure) => details instanceof OutcomeUnknown;
