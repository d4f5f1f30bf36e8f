import { appInfo } from "./appInfo";

/** Whose instructions for adding a card fit this phone. */
export const walletPlatform = /^(iOS|iPadOS)$/.test(appInfo.osName) ? "ios" : "android";

export interface Tokenization {
  primaryAccountIdentifier?: string | undefined;
}

/** What the app needs of a card processor's push-provisioning kit. */
export interface ProvisioningKit {
  initialize(): Promise<void>;
  isPassLibraryAvailable(): Promise<boolean>;
  canAddPaymentPass(): Promise<boolean>;
  canAddPassFor(primaryAccountIdentifier: string): Promise<boolean>;
  /** Whether the card with these last digits is in the wallet of this phone, or of a paired watch. */
  hasPass(last4: string): Promise<boolean>;
  hasRemotePass(last4: string): Promise<boolean>;
  startTokenization(card: { cardId: string; cardSecret: string }): Promise<Tokenization>;
  presentAddPassView(tokenization: Tokenization): Promise<unknown>;
}

const no = async () => false;
const unavailable = () => Promise.reject(new Error("This build has no provisioning kit"));

/** Such kits come from the card processor under contract. Until one is added here, no card can be pushed. */
export const provisioningKit: ProvisioningKit = {
  initialize: async () => {},
  isPassLibraryAvailable: no,
  canAddPaymentPass: no,
  canAddPassFor: no,
  hasPass: no,
  hasRemotePass: no,
  startTokenization: unavailable,
  presentAddPassView: unavailable,
};
