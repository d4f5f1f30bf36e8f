import { logger } from "@/core/logger";
import { ceil, minus, parseTokenAmount, toBigNumber } from "@/i18n/format";
import { getBackendChainName } from "@/wallet/chains";
import type { PendingTransferInfo, TransferPlanContext } from "../plan/model";
import {
  FEE_RATE_BASE_TO_SOLANA,
  FEE_RATE_SOLANA_TO_BASE,
  grossUp,
  type BridgeInfo,
} from "./bridgeInfo";

const log = logger.child({ hook: "useCctpBridgeCalculator" });

export interface BridgeOptions {
  /** Which screen starts the move, and how to get back to it. */
  context?: TransferPlanContext | undefined;
  contextLabel?: string | undefined;
}

interface OwnAddresses {
  evmAddress: string | undefined;
  solanaAddress: string | undefined;
}

/** The move for the plan sheet to confirm. Logs the reason and returns undefined when there is none. */
export function pendingTransferOf(
  { needsBridge, amountToMove, sourceChainId, destChainId }: BridgeInfo,
  { evmAddress, solanaAddress }: OwnAddresses,
  { context, contextLabel }: BridgeOptions = {},
): PendingTransferInfo | undefined {
  if (!needsBridge || !amountToMove || !sourceChainId || !destChainId) {
    log.warn("Invalid bridge info, cannot start bridge");
    return undefined;
  }
  const sourceChain = getBackendChainName(sourceChainId);
  const destChain = getBackendChainName(destChainId);
  if (!sourceChain || !destChain) {
    log.error("Invalid chain configuration for bridge", { sourceChain, destChain });
    return undefined;
  }
  const toMove = toBigNumber(amountToMove);
  if (!toMove.isFinite() || toMove.lte(0)) {
    log.error("Invalid bridge amount", { amountToMove });
    return undefined;
  }
  const fromBase = sourceChain.includes("BASE");
  const rate = fromBase ? FEE_RATE_BASE_TO_SOLANA : FEE_RATE_SOLANA_TO_BASE;
  const total = ceil(grossUp(amountToMove, rate), 6);
  const amount = parseTokenAmount(total, 6);
  if (amount === "0") {
    log.error("Computed raw bridge amount is 0", { amountToMove });
    return undefined;
  }
  const recipient = destChain.includes("SOLANA") ? solanaAddress : evmAddress;
  if (!recipient) {
    log.error("No recipient address available for destination chain", { destChain });
    return undefined;
  }
  return {
    sourceChain,
    destChain,
    amount,
    amountDisplay: amountToMove,
    recipient,
    transferType: "fast",
    fee: ceil(minus(total, amountToMove), 6),
    context,
    contextLabel,
  };
}
