import type { AssetTransfer } from "./transfers";

/** The indexer's label for the operation that a transfer was part of. */
export type TransferFlag =
  | "cctp-burn" // Burned for a move to the other chain.
  | "cctp-claim" // Minted by a move from the other chain.
  | "swap-in" // The input of a swap.
  | "swap-out" // The output of a swap.
  | "wrap" // The wrapped token that was received.
  | "unwrap" // The wrapped token that was given up.
  | "fee-collection"
  | "morpho-deposit" // A deposit into a growth vault.
  | "morpho-withdraw"; // A withdrawal from a growth vault.

export interface TransactionFlagContext {
  isCCTP: boolean;
  isSwap: boolean;
  isFeeCollection: boolean;
  isSwapOut: boolean;
  isSwapIn: boolean;
  isMorpho: boolean;
  isMorphoDeposit: boolean;
  isMorphoWithdraw: boolean;
  isSent: boolean;
}

/** Interprets a transfer's flags from the point of view of the given address. */
export function getTransactionFlagContext(
  transfer: Pick<AssetTransfer, "flags" | "fromAddress" | "toAddress">,
  ownAddress: string | null | undefined,
): TransactionFlagContext {
  const flags = new Set(
    (transfer.flags ?? [])
      .filter((flag: unknown) => typeof flag === "string")
      .map((flag) => flag.toLowerCase()),
  );
  const has = (...wanted: TransferFlag[]) => wanted.some((flag) => flags.has(flag));
  const isOwn = (address: string | null) =>
    Boolean(address) && address?.toLowerCase() === ownAddress?.toLowerCase();

  function isSent() {
    if (has("fee-collection")) return true;
    if (has("morpho-deposit")) return isOwn(transfer.fromAddress);
    if (has("morpho-withdraw")) return !isOwn(transfer.toAddress);
    if (has("cctp-burn")) return true;
    if (has("cctp-claim")) return false;
    if (has("swap-in", "unwrap")) return true;
    if (has("swap-out", "wrap")) return false;
    return isOwn(transfer.fromAddress);
  }

  return {
    isCCTP: has("cctp-claim", "cctp-burn"),
    isSwap: has("swap-out", "swap-in", "wrap", "unwrap"),
    isFeeCollection: has("fee-collection"),
    isSwapOut: has("swap-out", "wrap"),
    isSwapIn: has("swap-in", "unwrap"),
    isMorpho: has("morpho-deposit", "morpho-withdraw"),
    isMorphoDeposit: has("morpho-deposit"),
    isMorphoWithdraw: has("morpho-withdraw"),
    isSent: isSent(),
  };
}
