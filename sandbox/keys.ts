import type * as Solana from "@solana/web3.js";
import { createHash, createHmac, createPrivateKey, pbkdf2Sync, sign } from "node:crypto";
import type * as Ethereum from "viem/accounts";

export interface Wallet {
  /** Twelve words from which both accounts follow, as they would in any other wallet. */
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

// The chain libraries take a quarter of a second to load, which only a sandbox with wallets should pay.
const ethereum = () => require("viem/accounts") as typeof Ethereum;
const solana = () => require("@solana/web3.js") as typeof Solana;

/** The wallet that a person has from the start: always the same one for the same id. */
export function walletOf(personId: string): Wallet {
  const chance = createHash("sha256").update(`zorvi sandbox wallet ${personId}`).digest();
  return walletFrom(phraseFrom(chance.subarray(0, 16)));
}

/** The wallet behind a phrase, as an import finds it. */
export function walletFrom(phrase: string): Wallet {
  const seed = pbkdf2Sync(phrase.normalize("NFKD"), "mnemonic", 2048, 64, "sha512");
  const { HDKey, hdKeyToAccount } = ethereum();
  const account = hdKeyToAccount(HDKey.fromMasterSeed(seed));
  const secret = solanaSecret(seed);
  const key = createPrivateKey({
    key: Buffer.concat([Buffer.from("302e020100300506032b657004220420", "hex"), secret]),
    format: "der",
    type: "pkcs8",
  });
  return {
    phrase,
    ethereum: { address: account.address, sign: (hash) => account.sign({ hash }) },
    solana: {
      address: solana().Keypair.fromSeed(secret).publicKey.toBase58(),
      sign: (message) => sign(null, message, key),
    },
  };
}

/** 128 random bits and 4 that check them, as words of 11 bits each (BIP-39). */
function phraseFrom(chance: Uint8Array): string {
  const check = createHash("sha256").update(chance).digest()[0]! >> 4;
  const bits = (BigInt(`0x${Buffer.from(chance).toString("hex")}`) << 4n) | BigInt(check);
  const words = Array.from({ length: 12 }, (_, i) =>
    Number((bits >> BigInt(121 - 11 * i)) & 2047n),
  );
  return words.map((word) => ethereum().english[word]).join(" ");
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
