import {
  checkPrimeSync,
  constants,
  createCipheriv,
  createDecipheriv,
  createHash,
  createPrivateKey,
  createPublicKey,
  privateDecrypt,
  randomBytes,
  type KeyObject,
} from "node:crypto";
import { Refusal, type Call } from "../../world";

interface Sealed {
  iv: string;
  data: string;
}

const exponent = 65537n;

/** The first usable 512-bit prime after a number that follows from the name. */
function primeNamed(name: string) {
  const hash = createHash("sha512").update(`zorvi sandbox card issuer ${name}`).digest("hex");
  let candidate = BigInt(`0x${hash}`) | (3n << 510n) | 1n;
  while (candidate % exponent === 1n || !checkPrimeSync(candidate)) candidate += 2n;
  return candidate;
}

const inverse = (value: bigint, modulus: bigint): bigint =>
  value === 1n ? 1n : modulus - (inverse(modulus % value, value) * modulus - 1n) / value;

function deriveKey() {
  const [p, q] = [primeNamed("p"), primeNamed("q")];
  const d = inverse(exponent, (p - 1n) * (q - 1n));
  const parts = { n: p * q, e: exponent, d, p, q, dp: d % (p - 1n), dq: d % (q - 1n) };
  const encoded = Object.entries({ ...parts, qi: inverse(q % p, p) }).map(([name, value]) => {
    const hex = value.toString(16);
    return [name, Buffer.from(hex.length % 2 ? `0${hex}` : hex, "hex").toString("base64url")];
  });
  return createPrivateKey({ format: "jwk", key: { kty: "RSA", ...Object.fromEntries(encoded) } });
}

let derived: KeyObject | undefined;

/** The issuer's 1024-bit test key. Like the sandbox's wallets it is derived, so no key file is kept. */
const issuerKey = () => (derived ??= deriveKey());

/** settings/sandbox.env holds the same text. */
export const issuerPublicKey = () =>
  createPublicKey(issuerKey()).export({ type: "spki", format: "pem" }).toString().trim();

/** The AES key that the header "SessionId" carries, as base64 text under RSA-OAEP with SHA-1. */
export function sessionKeyOf({ headers }: Pick<Call, "headers">): Buffer {
  try {
    const text = privateDecrypt(
      { key: issuerKey(), padding: constants.RSA_PKCS1_OAEP_PADDING, oaepHash: "sha1" },
      Buffer.from(headers.sessionid ?? "", "base64"),
    ).toString();
    if (/^[\w+/]{22}==$/.test(text)) return Buffer.from(text, "base64");
  } catch {
    // Refused below, like a key of the wrong form.
  }
  throw new Refusal(400, "SessionId is not valid");
}

export function seal(text: string, key: Buffer, ivLength: 12 | 16): Sealed {
  const iv = randomBytes(ivLength);
  const cipher = createCipheriv("aes-128-gcm", key, iv);
  const data = Buffer.concat([cipher.update(text), cipher.final(), cipher.getAuthTag()]);
  return { iv: iv.toString("base64"), data: data.toString("base64") };
}

export function unseal(sealed: Sealed, key: Buffer): string {
  try {
    const data = Buffer.from(sealed.data, "base64");
    const cipher = createDecipheriv("aes-128-gcm", key, Buffer.from(sealed.iv, "base64"));
    cipher.setAuthTag(data.subarray(-16));
    return Buffer.concat([cipher.update(data.subarray(0, -16)), cipher.final()]).toString();
  } catch {
    throw new Refusal(400, "The encrypted value can't be read");
  }
}
