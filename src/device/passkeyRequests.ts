import type { TurnkeyApiTypes } from "@turnkey/http";

export interface PasskeyCreation {
  rpId: string;
  /** What the system's passkey list shows. */
  name: string;
  challenge: Uint8Array<ArrayBuffer>;
  /** A second passkey with the same handle would replace the first. */
  userHandle: Uint8Array<ArrayBuffer>;
}

export interface CreatedPasskey {
  encodedChallenge: string;
  attestation: TurnkeyApiTypes["v1Attestation"];
}

export interface PasskeySelection {
  challenge: Uint8Array<ArrayBuffer>;
  rpId: string;
  timeout: number;
  userVerification: "preferred";
  allowCredentials: [];
}

export const relyingPartyName = "Zorvi";

/** Every platform reports a closed dialog with this message. */
export const cancelledMessage = "The user cancelled the request.";
