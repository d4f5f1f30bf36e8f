import {
  createHash,
  createHmac,
  createPrivateKey,
  createPublicKey,
  pbkdf2Sync,
  sign,
  type KeyObject,
} from "node:crypto";
import type * as Ethereum from "viem/accounts";
import type { ChainName } from "./chains/networks";
import { toBase58 } from "./chains/solana/base58";

export interface Wallet {
  /** The twelve-word recovery phrase. Both accounts derive from it by the standard paths. */
  phrase: string;
  ethereum: {
    address: `0x${string}`;
    /** Signs a 32-byte hash: r, s and one byte of recovery (27 or 28), 65 bytes as hex. */
    sign(hash: `0x${string}`): Promise<`0x${string}`>;
  };
  solana: {
    address: string;
    /** Signs the bytes themselves: 64 bytes. */
    sign(message: Uint8Array): Uint8Array;
  };
}

// viem is slow to load, and a sandbox that needs no wallet should not wait for it.
const ethereum = () => require("viem/accounts") as typeof Ethereum;

/** 32 bytes that are always the same for the same name. */
export const sandboxSeed = (name: string) =>
  createHash("sha256").update(`zorvi sandbox ${name}`).digest();

const ed25519Key = (seed: Uint8Array) =>
  createPrivateKey({
    key: Buffer.concat([Buffer.from("302e020100300506032b657004220420", "hex"), seed]),
    format: "der",
    type: "pkcs8",
  });

const solanaAddress = (key: KeyObject) =>
  toBase58(createPublicKey(key).export({ format: "der", type: "spki" }).subarray(-32));

/** The address of one of the sandbox's named accounts, in lower case on Base. */
export const sandboxAddress = (chain: ChainName, name: string) =>
  chain === "base"
    ? `0x${sandboxSeed(name).toString("hex", 0, 20)}`
    : solanaAddress(ed25519Key(sandboxSeed(name)));

const wallets = new Map<string, Wallet>();

/** A person's first wallet, always the same for the same id. Cached, since deriving it is slow. */
export function walletOf(personId: string): Wallet {
  const entropy = sandboxSeed(`wallet ${personId}`).subarray(0, 16);
  const wallet = wallets.get(personId) ?? walletFrom(phraseFrom(entropy));
  wallets.set(personId, wallet);
  return wallet;
}

/** Derives the wallet of a recovery phrase. */
export function walletFrom(phrase: string): Wallet {
  const seed = pbkdf2Sync(phrase.normalize("NFKD"), "mnemonic", 2048, 64, "sha512");
  const { HDKey, hdKeyToAccount } = ethereum();
  const account = hdKeyToAccount(HDKey.fromMasterSeed(seed));
  const key = ed25519Key(solanaSecret(seed));
  return {
    phrase,
    ethereum: { address: account.address, sign: (hash) => account.sign({ hash }) },
    solana: {
      address: solanaAddress(key),
      sign: (message) => sign(null, message, key),
    },
  };
}

/** 128 bits of entropy and a 4-bit checksum, as words of 11 bits each (BIP-39). */
export function phraseFrom(entropy: Uint8Array): string {
  const check = createHash("sha256").update(entropy).digest()[0]! >> 4;
  const bits = (BigInt(`0x${Buffer.from(entropy).toString("hex")}`) << 4n) | BigInt(check);
  const words = Array.from({ length: 12 }, (_, i) =>
    Number((bits >> BigInt(121 - 11 * i)) & 2047n),
  );
  return words.map((word) => ethereum().english[word]).join(" ");
}

/** Whether the words are English BIP-39 words with a right checksum. */
export function isValidPhrase(words: string[]): boolean {
  const indexes = words.map((word) => ethereum().english.indexOf(word));
  if (![12, 15, 18, 21, 24].includes(words.length) || indexes.includes(-1)) return false;
  const bits = indexes.map((index) => index.toString(2).padStart(11, "0")).join("");
  const checkLength = words.length / 3;
  const bytes = bits.slice(0, -checkLength).match(/.{8}/g)!;
  const entropy = Buffer.from(bytes.map((byte) => Number.parseInt(byte, 2)));
  const check = createHash("sha256").update(entropy).digest()[0]! >> (8 - checkLength);
  return check === Number.parseInt(bits.slice(-checkLength), 2);
}

/** The secret at m/44'/501'/0'/0', where wallets keep the first Solana account (SLIP-10). */
function solanaSecret(seed: Uint8Array): Uint8Array {
  const hmac = (key: string | Uint8Array, data: Uint8Array) =>
    createHmac("sha512", key).update(data).digest();
  let node = hmac("ed25519 seed", seed);
  for (const step of [44, 501, 0, 0]) {
    const index = Buffer.alloc(4);
    index.writeUInt32BE(0x80000000 + step);
    node = hmac(node.subarray(32), Buffer.concat([Buffer.of(0), node.subarray(0, 32), index]));
  }
  return node.subarray(0, 32);
}
