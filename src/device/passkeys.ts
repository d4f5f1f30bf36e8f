import { toBase64Url } from "./bytes";
import {
  cancelledMessage,
  relyingPartyName,
  type CreatedPasskey,
  type PasskeyCreation,
  type PasskeySelection,
} from "./passkeyRequests";

/** Opens the system's passkey dialog. */
export async function createPasskey(request: PasskeyCreation): Promise<CreatedPasskey> {
  const { rpId, name, challenge, userHandle } = request;
  const stamper = await import("@turnkey/react-native-passkey-stamper");
  try {
    const created = await stamper.createPasskey({
      authenticatorName: name,
      rp: { id: rpId, name: relyingPartyName },
      user: { id: toBase64Url(userHandle), name, displayName: name },
      // The library's own challenge comes from Math.random.
      challenge: toBase64Url(challenge),
    });
    return { encodedChallenge: created.challenge, attestation: created.attestation };
  } catch (failure) {
    if (failure instanceof Error) throw failure;
    // react-native-passkey rejects with plain records.
    const { error, message } = (failure ?? {}) as { error?: string; message?: string };
    throw new Error(error === "UserCancelled" ? cancelledMessage : message);
  }
}

/** Resolves with the raw id of the chosen passkey. Phones don't offer the choice. */
export const choosePasskey = async (_request: PasskeySelection): Promise<Uint8Array | undefined> =>
  undefined;
