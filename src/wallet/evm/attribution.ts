import type { Hex } from "viem";

const marker = "8021".repeat(8);

/** What marks an operation on the chain as the app's: a data suffix by ERC-8021, schema 0. */
export function attributionSuffix(codes: string[]): Hex {
  const text = new TextEncoder().encode(codes.join(","));
  const bytes = [...text, text.length, 0];
  return `0x${bytes.map((byte) => byte.toString(16).padStart(2, "0")).join("")}${marker}`;
}
