export async function deviceFingerprint() {
  const { userAgent, language, hardwareConcurrency } = navigator;
  const traits = [userAgent, language, hardwareConcurrency, screen.width, screen.height].join("|");
  const digest = await crypto.subtle.digest("SHA-256", new TextEncoder().encode(traits));
  return [...new Uint8Array(digest)].map((byte) => byte.toString(16).padStart(2, "0")).join("");
}
