import type { TurnkeyApiTypes } from "@turnkey/http";

export interface KeyUser {
  id: string;
}

export interface WalletAccount {
  address: string;
  /** "ADDRESS_FORMAT_ETHEREUM" or "ADDRESS_FORMAT_SOLANA" for the accounts that the app uses. */
  addressFormat: string;
}

export interface Wallet {
  walletId: string;
  walletName: string;
  accounts: WalletAccount[];
}

export interface RawPayload {
  /** The address whose key signs. */
  signWith: string;
  payload: string;
  encoding:
    | "PAYLOAD_ENCODING_HEXADECIMAL"
    | "PAYLOAD_ENCODING_EIP712"
    | "PAYLOAD_ENCODING_EIP7702_AUTHORIZATION";
  /** NO_OP for Ethereum, whose keys sign hashes; NOT_APPLICABLE for Solana, whose keys sign the payload. */
  hashFunction: "HASH_FUNCTION_NO_OP" | "HASH_FUNCTION_NOT_APPLICABLE";
}

/** Hexadecimal without "0x"; `v` is "00" or "01". */
export interface RawSignature {
  r: string;
  s: string;
  v: string;
}

/** A passkey's name, its registration challenge and the device's attestation. */
export type NewAuthenticator = TurnkeyApiTypes["v1AuthenticatorParamsV2"];

export interface NewWallet {
  walletName: string;
  /** The accounts to derive. */
  accounts: readonly TurnkeyApiTypes["v1WalletAccountParams"][];
}
