import { logger } from "@/core/logger";
import { randomBytes } from "@/core/randomBytes";
import { fromBase64, toBase64 } from "@/device/bytes";
import { readPublicKey } from "./publicKey";

const log = logger.child({ module: "SessionCrypto" });

const loadLibrary = () => import("./library");

async function logged<Result>(failure: string, work: () => Promise<Result>): Promise<Result> {
  try {
    return await work();
  } catch (error) {
    log.error(failure, error);
    throw error;
  }
}

function checkKey(secretKey: string) {
  if (!/^[0-9a-f]+$/i.test(secretKey)) throw new Error("secretKey must be a hex string");
}

/** Makes an AES-128 key, in hex, and the session id that carries it to the card issuer alone. */
export const generateSessionId = (pem: string) =>
  logged("Failed to generate session ID", async () => {
    log.info("Generating session ID");
    if (!pem) throw new Error("pem is required");
    const { hexToBytes, mgf1, OAEP, sha1, utf8ToBytes } = await loadLibrary();
    const secretKey = crypto.randomUUID().replaceAll("-", "");
    // The issuer expects SHA-1, and the base64 text of the key rather than its bytes.
    const message = utf8ToBytes(toBase64(hexToBytes(secretKey)));
    const sessionId = toBase64(OAEP(sha1, mgf1(sha1)).encrypt(readPublicKey(pem), message));
    return { secretKey, sessionId };
  });

export const decryptCardData = (base64Secret: string, base64Iv: string, secretKey: string) =>
  logged("Failed to decrypt card data", async () => {
    if (!base64Secret) throw new Error("base64Secret is required");
    if (!base64Iv) throw new Error("base64Iv is required");
    checkKey(secretKey);
    const { bytesToUtf8, gcm, hexToBytes } = await loadLibrary();
    const cipher = gcm(hexToBytes(secretKey), fromBase64(base64Iv));
    return bytesToUtf8(cipher.decrypt(fromBase64(base64Secret))).trim();
  });

export const encryptCardData = (plainText: string, secretKey: string) =>
  logged("Failed to encrypt card data", async () => {
    if (!plainText) throw new Error("plainText is required");
    checkKey(secretKey);
    const { gcm, hexToBytes, utf8ToBytes } = await loadLibrary();
    const iv = randomBytes(12);
    const sealed = gcm(hexToBytes(secretKey), iv).encrypt(utf8ToBytes(plainText));
    return { base64Secret: toBase64(sealed), base64Iv: toBase64(iv) };
  });
