import { toBase64Url } from "./bytes";
import {
  type CreatedPasskey,
  type PasskeyCreation,
  type PasskeySelection,
} from "./passkeyRequests";

/** The fake authenticator. Tests make its dialog fail, and read what it created. */
export const authenticator = {
  failure: undefined as Error | undefined,
  created: [] as PasskeyCreation[],
};

export async function createPasskey(request: PasskeyCreation): Promise<CreatedPasskey> {
  if (authenticator.failure) throw authenticator.failure;
  authenticator.created.push(request);
  const challenge = toBase64Url(request.challenge);
  const clientData = JSON.stringify({ type: "webauthn.create", challenge });
  return {
    encodedChallenge: challenge,
    attestation: {
      credentialId: toBase64Url(request.userHandle),
      clientDataJson: toBase64Url(new TextEncoder().encode(clientData)),
      attestationObject: "",
      transports: ["AUTHENTICATOR_TRANSPORT_INTERNAL"],
    },
  };
}

export async function choosePasskey(_request: PasskeySelection): Promise<Uint8Array | undefined> {
  if (authenticator.failure) throw authenticator.failure;
  return authenticator.created.at(-1)?.userHandle;
}
