import { fromBase64, toHex } from "@/device/bytes";

const SEQUENCE = 0x30;
const BIT_STRING = 0x03;
const INTEGER = 0x02;

/** Splits DER bytes into the content of their first element and whatever follows it. */
function readElement(der: Uint8Array, tag: number): [content: Uint8Array, rest: Uint8Array] {
  const first = der[1] ?? 0;
  // From 128 on, the first byte only says how many bytes the length takes.
  const start = first < 0x80 ? 2 : 2 + first - 0x80;
  const end = start + (first < 0x80 ? first : parseInt(toHex(der.subarray(2, start)), 16));
  if (der[0] !== tag || !(end <= der.length)) throw new Error("Not an RSA public key");
  return [der.subarray(start, end), der.subarray(end)];
}

/** The modulus and exponent of a PEM text in SubjectPublicKeyInfo form. */
export function readPublicKey(pem: string) {
  const [info] = readElement(fromBase64(pem.replace(/-----[^-]+-----|\s/g, "")), SEQUENCE);
  const [, afterAlgorithm] = readElement(info, SEQUENCE);
  const [bits] = readElement(afterAlgorithm, BIT_STRING);
  // A bit string begins with the count of its unused bits.
  const [key] = readElement(bits.subarray(1), SEQUENCE);
  const [modulus, afterModulus] = readElement(key, INTEGER);
  const [exponent] = readElement(afterModulus, INTEGER);
  return { n: BigInt(`0x${toHex(modulus)}`), e: BigInt(`0x${toHex(exponent)}`) };
}
