import { createECDH } from "node:crypto";
import { uncompressP256PublicKey } from "./p256";

test("gives both coordinates, as the platform's own cryptography does", () => {
  for (let i = 0; i < 10; i++) {
    const pair = createECDH("prime256v1");
    pair.generateKeys();
    const whole = pair.getPublicKey("hex");
    expect(uncompressP256PublicKey(pair.getPublicKey("hex", "compressed"))).toBe(whole);
    expect(uncompressP256PublicKey(whole.toUpperCase())).toBe(whole);
    const other = whole.slice(0, -1) + (whole.endsWith("1") ? "3" : "1");
    expect(() => uncompressP256PublicKey(other)).toThrow("Not a P-256 public key");
  }
});

test.each(["", "02", `02${"f".repeat(64)}`, `02${"0".repeat(63)}1`, `05${"1".repeat(64)}`])(
  "refuses %j",
  (text) => {
    expect(() => uncompressP256PublicKey(text)).toThrow("Not a P-256 public key");
  },
);
