import { sha256 } from "./digest";

export async function deviceFingerprint() {
  const { userAgent, language, hardwareConcurrency } = navigator;
  return sha256([userAgent, language, hardwareConcurrency, screen.width, screen.height].join("|"));
}
