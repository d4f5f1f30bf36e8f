import "../globals";

export { Buffer } from "buffer";
export * from "@solana/web3.js";
export * from "@solana/spl-token";
// Both packages have types of these names.
export type { Account, DecodedTransferInstruction } from "@solana/spl-token";
export { addSignature } from "@/core/keys/solanaSigner";
