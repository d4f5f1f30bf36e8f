import type { BillingAddress } from "./billingAddress";

export type CardApplicationStatus =
  | "approved"
  | "pending"
  | "needsInformation"
  | "needsVerification"
  | "manualReview"
  | "denied"
  | "locked"
  | "canceled"
  | "initiated"
  | "notStarted";

export const ID_TYPES = ["idCard", "passport", "drivers", "residencePermit"] as const;
export type IdType = (typeof ID_TYPES)[number];

/** What the steps of the application send. */
export interface CardApplicationFields {
  firstName?: string | undefined;
  lastName?: string | undefined;
  /** "yyyy-MM-dd" */
  birthDate?: string | undefined;
  /** Digits without the plus sign. */
  phoneCountryCode?: string | undefined;
  phoneNumber?: string | undefined;
  email?: string | undefined;
  walletAddress?: string | undefined;
  address?: BillingAddress | undefined;
  /** A code such as "11-1011". */
  occupation?: string | undefined;
  /** Sent as a text; a reply may carry a number. */
  annualSalary?: string | number | undefined;
  accountPurpose?: string | undefined;
  expectedMonthlyVolume?: string | undefined;
  nationalId?: string | undefined;
  countryOfIssue?: string | undefined;
  uploadIdType?: IdType | undefined;
  isTermsOfServiceAccepted?: boolean | undefined;
}

export interface CardApplicationUpdate extends CardApplicationFields {
  /** True submits the application to the card platform. */
  commitToVevozavo: boolean;
}

export interface CardApplication extends CardApplicationFields {
  userId?: string;
  /** The card platform's id of the applicant, present once the application was submitted. */
  vevozavoUserId?: string;
  /** One entry per file, which contains the word for what it shows: an `IdType` or "selfie". */
  uploadedDocuments?: string[];
  applicationStatus?: CardApplicationStatus;
  applicationReason?: string;
  applicationCompletionLinkUrl?: string;
  applicationCompletionLinkUserId?: string;
  createdAt?: string;
  /** Only in the reply to a commit. Status 200 means that the card platform has accepted it. */
  metadata?: { commitToVevozavo?: { status?: number; error?: string } };
}

export interface CardDocumentUpload {
  /** The address of a local file. */
  uri: string;
  name: string;
  /** The file's media type. */
  fileType: string;
  type: IdType | "selfie";
  side: "front" | "back";
  country?: string | undefined;
  countryCode?: string | undefined;
  /** Ends the upload. */
  signal?: AbortSignal;
}
