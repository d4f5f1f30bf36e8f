import {
  issuerPublicKey,
  seal,
  sessionKeyOf,
  unseal,
} from "../../../../sandbox/services/card/sealing";
import { RAIN_CARD_PUBLIC_KEY } from "@/core/constants";
import { maskCardNumber, validateCardNumber } from "../data/cardUtils";
import { formattedPin, parseFormattedPin } from "./pinBlock";
import { decryptCardData, encryptCardData, generateSessionId } from "./sessionCrypto";

// The sandbox's side is Node's own cryptography, so these tests hold ours against another implementation.

const secretKey = "00112233445566778899aabbccddeeff";
const key = Buffer.from(secretKey, "hex");

test("the settings hold the public half of the sandbox's key", () => {
  expect(RAIN_CARD_PUBLIC_KEY).toBe(issuerPublicKey());
});

test("a session id carries a fresh key to the issuer", async () => {
  const session = await generateSessionId(RAIN_CARD_PUBLIC_KEY);
  expect(session.sessionId).toHaveLength(172);
  const received = sessionKeyOf({ headers: { sessionid: session.sessionId } });
  expect(received.toString("hex")).toBe(session.secretKey);
  expect((await generateSessionId(RAIN_CARD_PUBLIC_KEY)).secretKey).not.toBe(session.secretKey);
});

test.each([
  ["", "pem is required"],
  [RAIN_CARD_PUBLIC_KEY.slice(0, 156), "Not an RSA public key"],
])("an empty or cut public key makes no session", async (pem, message) => {
  await expect(generateSessionId(pem)).rejects.toThrow(message);
});

test.each([12, 16] as const)("a value with an iv of %d bytes is decrypted", async (length) => {
  const { data, iv } = seal(" 4111111111111111\n", key, length);
  expect(await decryptCardData(data, iv, secretKey)).toBe("4111111111111111");
});

test("a value that was tampered with is refused", async () => {
  const { data, iv } = seal("123", key, 12);
  const bytes = Buffer.from(data, "base64");
  bytes[0]! ^= 1;
  await expect(decryptCardData(bytes.toString("base64"), iv, secretKey)).rejects.toThrow("tag");
});

test.each([
  ["2580", "242580FFFFFFFFFF"],
  ["123456789012", "2c123456789012FF"],
])("the PIN %s reaches the issuer as the block %s", async (pin, block) => {
  const { base64Secret, base64Iv } = await encryptCardData(formattedPin(pin), secretKey);
  expect(unseal({ data: base64Secret, iv: base64Iv }, key)).toBe(block);
  expect(parseFormattedPin(block)).toBe(pin);
});

test.each([
  ["4111 1111 1111 1111", true, "1111"],
  ["4012888888881882", false, "1882"],
  ["000000000000", false, "0000"],
  ["411", false, "••••"],
])("the number %s is checked and masked", (number, isValid, end) => {
  expect(validateCardNumber(number)).toBe(isValid);
  expect(maskCardNumber(number)).toBe(`•••• •••• •••• ${end}`);
});
