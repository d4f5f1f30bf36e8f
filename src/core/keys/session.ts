/** A Turnkey session, which lets this device request signatures until it expires. */
export interface KeySession {
  /** The public key of the pair with which this device stamps its requests. */
  publicKey: string;
  /** In seconds since 1970. */
  expiry: number;
  /** Seconds that were left when the token was read. */
  expirationSeconds: number;
  sessionType: string;
  organizationId: string;
  userId: string;
}

/** Decodes the JWT that the backend returns at sign-in. */
export function readSessionToken(token: string): KeySession {
  const claims = claimsOf(token);
  const text = (name: string) => {
    const value = claims[name];
    if (typeof value !== "string" || !value) throw new Error(`The session token lacks ${name}`);
    return value;
  };
  const expiry = claims["exp"];
  if (typeof expiry !== "number") throw new Error("The session token lacks exp");
  return {
    publicKey: text("public_key"),
    expiry,
    expirationSeconds: Math.round(expiry - Date.now() / 1000),
    sessionType: text("session_type"),
    organizationId: text("organization_id"),
    userId: text("user_id"),
  };
}

function claimsOf(token: string): Record<string, unknown> {
  try {
    const body = token.split(".")[1] ?? "";
    return JSON.parse(atob(body.replace(/-/g, "+").replace(/_/g, "/"))) as Record<string, unknown>;
  } catch {
    // The parser's message would quote the token.
    throw new Error("The session token can't be read");
  }
}
