import { keccak_256 } from "@noble/hashes/sha3";

/** Whether the text is an EVM address. A mixed-case one must have a valid EIP-55 checksum. */
export function isValidEvmAddress(text: string): boolean {
  if (!/^0x[\da-fA-F]{40}$/.test(text)) return false;
  const digits = text.slice(2);
  const plain = digits.toLowerCase();
  if (digits === plain) return true;
  const hash = keccak_256(plain);
  return [...digits].every((digit, index) => {
    const half = index % 2 === 0 ? hash[index >> 1]! >> 4 : hash[index >> 1]! & 15;
    return digit === (half >= 8 ? digit.toUpperCase() : digit.toLowerCase());
  });
}
