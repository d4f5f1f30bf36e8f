import type { BillingAddress } from "../applicationRecord/billingAddress";

/** "locked" is what users know as frozen. */
export type CardStatus = "active" | "locked" | "canceled" | "notActivated";

export interface CardLimit {
  /** In cents. */
  amount: number;
  frequency: string;
}

export const DAILY = "per24HourPeriod";

export interface IssuedCard {
  id: string;
  type: string;
  status: CardStatus;
  last4: string;
  expirationMonth: string;
  expirationYear: string;
  limit?: CardLimit | undefined;
  tokenWallets?: unknown[] | undefined;
}

/** In cents. */
export interface CardBalances {
  spendingPower: number;
  /** The most collateral that may be withdrawn. */
  creditLimit: number;
}

export interface CardUpdate {
  status?: "locked" | "active";
  limit?: CardLimit;
  billing?: BillingAddress;
}

export interface CardActivation {
  /** The first spending limit, in cents. */
  limitValue: number;
}

/** Both in base64; `data` is the AES-GCM ciphertext followed by its 16-byte tag. */
export interface EncryptedCardValue {
  iv: string;
  data: string;
}

export interface EncryptedSecrets {
  encryptedPan: EncryptedCardValue;
  encryptedCvc: EncryptedCardValue;
}

export interface EncryptedPin {
  encryptedPin: EncryptedCardValue;
}
