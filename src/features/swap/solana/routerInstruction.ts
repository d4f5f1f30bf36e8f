import type { PublicKey, TransactionInstruction } from "@solana/web3.js";

/** Where the router's instruction names these accounts. */
const accountIndex = { user: 4, sellAccount: 5, buyAccount: 6 };
/** The first byte of the router's two instructions that sell an exact amount. */
const exactInTags = [0, 8];
const dataOffset = { amount: 1, minimum: 9, end: 17 };

export interface ExpectedSwap {
  router: string;
  amount: bigint;
  minimum: bigint;
  user: PublicKey;
  sellAccount: PublicKey;
  buyAccount: PublicKey;
  /** Signs the transaction that the instruction will be put into. */
  feePayer: PublicKey | undefined;
}

/** Picks the swap out of the trade API's instructions, and throws unless it does what was quoted. */
export function takeRouterInstruction(
  instructions: TransactionInstruction[],
  expected: ExpectedSwap,
): TransactionInstruction {
  const swaps = instructions.filter(({ programId }) => programId.toBase58() === expected.router);
  const flaw = swaps.length === 1 ? flawOf(swaps[0]!, expected) : "not exactly one swap";
  if (flaw) throw new Error(`Swap transaction refused: ${flaw}`);
  return swaps[0]!;
}

function flawOf({ data, keys }: TransactionInstruction, expected: ExpectedSwap) {
  if (data.length < dataOffset.end || !exactInTags.includes(data[0]!)) return "unknown instruction";
  const view = new DataView(Uint8Array.from(data).buffer);
  if (view.getBigUint64(dataOffset.amount, true) !== expected.amount) return "wrong amount";
  if (view.getBigUint64(dataOffset.minimum, true) !== expected.minimum) return "wrong minimum";

  const roles = Object.keys(accountIndex) as (keyof typeof accountIndex)[];
  if (!roles.every((role) => keys[accountIndex[role]]?.pubkey.equals(expected[role]))) {
    return "wrong accounts";
  }
  // The fee payer's signature would extend to the router even where the instruction doesn't ask for it.
  const hasOtherSigner = keys.some(
    ({ pubkey, isSigner }) =>
      !pubkey.equals(expected.user) && (isSigner || expected.feePayer?.equals(pubkey)),
  );
  return hasOtherSigner ? "another signer" : undefined;
}
