import { toBase64Url } from "./bytes";
import {
  cancelledMessage,
  relyingPartyName,
  type CreatedPasskey,
  type PasskeyCreation,
  type PasskeySelection,
} from "./passkeyRequests";

/** The COSE numbers of ES256 and RS256, the two algorithms that Turnkey accepts. */
const algorithms = [-7, -257];

export async function createPasskey(request: PasskeyCreation): Promise<CreatedPasskey> {
  const { rpId, name, challenge, userHandle } = request;
  const { getWebAuthnAttestation } = await import("@turnkey/http");
  try {
    const attestation = await getWebAuthnAttestation({
      publicKey: {
        rp: { id: rpId, name: relyingPartyName },
        user: { id: userHandle, name, displayName: name },
        challenge,
        pubKeyCredParams: algorithms.map((alg) => ({ type: "public-key", alg })),
        authenticatorSelection: { residentKey: "required", userVerification: "preferred" },
      },
    });
    return { encodedChallenge: toBase64Url(challenge), attestation };
  } catch (error) {
    const isCancelled = error instanceof DOMException && error.name === "NotAllowedError";
    throw isCancelled ? new Error(cancelledMessage) : error;
  }
}

export async function choosePasskey(publicKey: PasskeySelection): Promise<Uint8Array | undefined> {
  // Pages without HTTPS have no credential interface.
  if (!("credentials" in navigator)) return undefined;
  const credential = await navigator.credentials.get({ publicKey });
  if (credential?.type !== "public-key") return undefined;
  return new Uint8Array((credential as PublicKeyCredential).rawId);
}
