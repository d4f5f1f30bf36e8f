import "../globals";
import { ed25519 } from "@noble/curves/ed25519";

// A small table, as for the key service: the usual one delays the first payment.
ed25519.Point.BASE.precompute(4);

export { Buffer } from "buffer";
export * from "@solana/web3.js";
export * from "@solana/spl-token";
// Both packages have types of these names.
export type { Account, DecodedTransferInstruction } from "@solana/spl-token";
export { addSignature } from "@/core/keys/solanaSigner";
