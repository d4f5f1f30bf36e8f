import { PublicKey } from "@solana/web3.js";
import { createPublicKey, verify } from "node:crypto";
import { recoverAddress } from "viem";
import { mnemonicToAccount } from "viem/accounts";
import { walletFrom, walletOf } from "./keys";

test("a recovery phrase derives the standard Ethereum and Solana accounts", () => {
  const wallet = walletFrom(`${"abandon ".repeat(11)}about`);
  expect(wallet.ethereum.address).toBe("0x9858EfFD232B4033E47d90003D41EC34EcaEda94");
  expect(wallet.solana.address).toBe("HAgk14JpMQLgt6rVgv7cBQFJWFto5Dqxi472uT3DKpqk");
});

test("a person always gets the same wallet, with a valid BIP-39 phrase", () => {
  const wallet = walletOf("ann");
  expect(walletOf("ann").solana.address).toBe(wallet.solana.address);
  expect(walletOf("bo").ethereum.address).not.toBe(wallet.ethereum.address);
  // It throws for a phrase with a wrong checksum.
  expect(mnemonicToAccount(wallet.phrase).address).toBe(wallet.ethereum.address);
});

test("a wallet's signatures verify against its addresses", async () => {
  const { ethereum, solana } = walletOf("ann");
  const hash = `0x${"5a".repeat(32)}` as const;
  expect(await recoverAddress({ hash, signature: await ethereum.sign(hash) })).toBe(
    ethereum.address,
  );
  const x = Buffer.from(new PublicKey(solana.address).toBytes()).toString("base64url");
  const key = createPublicKey({ key: { kty: "OKP", crv: "Ed25519", x }, format: "jwk" });
  const message = Buffer.from("hello");
  expect(verify(null, message, key, solana.sign(message))).toBe(true);
});
