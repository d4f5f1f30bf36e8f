import { createECDH, createPrivateKey, sign } from "node:crypto";
import type * as Turnkey from "@turnkey/crypto";
import { sandboxSeed } from "./keys";

/** The P-256 key that stands in for Turnkey's signer. settings/sandbox.env names its public half. */
function signer() {
  const pair = createECDH("prime256v1");
  pair.setPrivateKey(sandboxSeed("key service signer"));
  const point = pair.getPublicKey();
  const key = createPrivateKey({
    format: "jwk",
    key: {
      kty: "EC",
      crv: "P-256",
      d: pair.getPrivateKey("base64url"),
      x: point.toString("base64url", 1, 33),
      y: point.toString("base64url", 33),
    },
  });
  return { key, publicKey: point.toString("hex") };
}

/** Wraps a record in the signed envelope that `@turnkey/crypto` verifies. */
export function signedBundle(record: object): string {
  const { key, publicKey } = signer();
  const data = Buffer.from(JSON.stringify(record));
  return JSON.stringify({
    version: "v1.0.0",
    data: data.toString("hex"),
    dataSignature: sign("sha256", data, key).toString("hex"),
    enclaveQuorumPublic: publicKey,
  });
}

/** A signed bundle whose secret only the holder of the target key can read. */
export function exportBundle(secret: Uint8Array, targetPublicKey: string, organizationId: string) {
  const { formatHpkeBuf, hpkeEncrypt } = require("@turnkey/crypto") as typeof Turnkey;
  const targetKeyBuf = Buffer.from(targetPublicKey, "hex");
  const sealed = formatHpkeBuf(hpkeEncrypt({ plainTextBuf: secret, targetKeyBuf }));
  return signedBundle({ ...(JSON.parse(sealed) as object), organizationId });
}

/** A signed bundle with a new target key, and the function that reads what was encrypted to it. */
export function importBundle(organizationId: string, userId: string) {
  const { generateP256KeyPair, hpkeDecrypt } = require("@turnkey/crypto") as typeof Turnkey;
  const { publicKeyUncompressed: targetPublic, privateKey } = generateP256KeyPair();
  return {
    bundle: signedBundle({ targetPublic, organizationId, userId }),
    decrypt(encrypted: string): string {
      const sealed = JSON.parse(encrypted) as { encappedPublic: string; ciphertext: string };
      const secret = hpkeDecrypt({
        encappedKeyBuf: Buffer.from(sealed.encappedPublic, "hex"),
        ciphertextBuf: Buffer.from(sealed.ciphertext, "hex"),
        receiverPriv: privateKey,
      });
      return Buffer.from(secret).toString();
    },
  };
}
