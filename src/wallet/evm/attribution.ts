import type { Hex } from "viem";
import { toHex } from "@/device/bytes";

const marker = "8021".repeat(8);

/** The ERC-8021 data suffix (schema 0) that attributes an operation to the app. */
export function attributionSuffix(codes: string[]): Hex {
  const text = new TextEncoder().encode(codes.join(","));
  const bytes = [...text, text.length, 0];
  return `0x${toHex(bytes)}${marker}`;
}
