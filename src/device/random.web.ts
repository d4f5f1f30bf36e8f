import { toHex } from "./bytes";

/** A version 4 UUID: 122 random bits, with the version and variant bits set. */
function randomUUID() {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  bytes[6] = (bytes[6]! & 0x0f) | 0x40;
  bytes[8] = (bytes[8]! & 0x3f) | 0x80;
  const hex = toHex(bytes);
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-") as ReturnType<
    Crypto["randomUUID"]
  >;
}

// Browsers offer `randomUUID` only on HTTPS and localhost, and `npm start -- --lan` serves neither.
if (!("randomUUID" in crypto)) Object.assign(crypto, { randomUUID });
