import { ID_TYPES, type CardApplication, type IdType } from "./model";
import { numberOf, stepNames, type Step } from "./steps";

/** Null while the user has not started to apply, undefined while that is not known. */
export type Application = CardApplication | null | undefined;

export function isFieldFilled(value: unknown): boolean {
  if (typeof value === "string") return value.trim() !== "";
  if (typeof value === "object") return value !== null && Object.keys(value).length > 0;
  return typeof value === "number" || value === true;
}

export function isAddressFilled(address: unknown): boolean {
  if (typeof address !== "object" || address === null) return false;
  const { line1, city, region, postalCode, countryCode } = address as Record<string, unknown>;
  return [line1, city, region, postalCode, countryCode].every(isFieldFilled);
}

/**
 * The uploads whose entry has one of the words. The spend tab is drawn at every start, so an entry that is no
 * text must not throw: its user couldn't open the app any more.
 */
export const uploadsOf = (application: Application, words: readonly string[]) =>
  (application?.uploadedDocuments || []).filter(
    (entry) => typeof entry === "string" && words.some((word) => entry.includes(word)),
  );

const hasUpload = (application: CardApplication, words: readonly string[]) =>
  uploadsOf(application, words).length > 0;

export interface ResumeStepResult {
  /** The index into `routes`. */
  step: number;
  completedSteps: number[];
  /** The kind of document that is still to be uploaded. */
  idType?: IdType | undefined;
  needToUploadDoubleDocs?: boolean;
}

export function getResumeStep(application?: Application): ResumeStepResult {
  if (!application) return { step: 0, completedSteps: [] };
  const has = (...fields: (keyof CardApplication)[]) =>
    fields.every((field) => isFieldFilled(application[field]));
  const hasId = hasUpload(application, ID_TYPES);
  const done: Partial<Record<Step, boolean>> = {
    personal: has("firstName", "lastName", "birthDate", "phoneNumber", "phoneCountryCode"),
    address: isAddressFilled(application.address),
    occupation: has("occupation", "annualSalary", "accountPurpose", "expectedMonthlyVolume"),
    identity: has("nationalId", "countryOfIssue", "uploadIdType"),
    document: hasId,
    selfie: hasUpload(application, ["selfie"]),
  } satisfies Record<Exclude<Step, "eligibility" | "review">, boolean>;
  const completedSteps = stepNames.filter((step) => done[step]).map(numberOf);
  const firstOpen = stepNames.find((step) => done[step] === false) ?? "review";
  const idType = (!hasId && application.uploadIdType) || undefined;
  return {
    step: completedSteps.length === 0 ? 0 : numberOf(firstOpen),
    completedSteps,
    idType,
    needToUploadDoubleDocs: idType !== "passport",
  };
}

export type CardApplicationProgress = "needInfo" | "submitted" | "uploadedId" | "uploadedSelfie";

export function getProgress(application?: Application): CardApplicationProgress {
  if (!application) return "needInfo";
  if (hasUpload(application, ["selfie"])) return "uploadedSelfie";
  if (hasUpload(application, ID_TYPES)) return "uploadedId";
  return application.vevozavoUserId ? "submitted" : "needInfo";
}

export const isApplicationApproved = (application?: Application) =>
  application?.applicationStatus === "approved";

export const needsVerification = (application?: Application) =>
  application?.applicationStatus === "needsVerification";

const statusTexts = new Map([
  ["approved", "Approved"],
  ["pending", "Pending Review"],
  ["needsInformation", "Additional Information Required"],
  ["needsVerification", "Verification Required"],
  ["manualReview", "Under Manual Review"],
  ["denied", "Application Denied"],
  ["locked", "Account Locked"],
  ["canceled", "Application Canceled"],
  ["initiated", "Application Initiated"],
]);

export const getStatusText = (status?: string) =>
  status ? (statusTexts.get(status) ?? status) : "Unknown";

/** The card platform's page on which the applicant supplies what is missing. */
export function getCompletionLink(application?: Application): string | null {
  const url = application?.applicationCompletionLinkUrl;
  const userId = application?.applicationCompletionLinkUserId;
  return url && userId ? `${url}?${new URLSearchParams({ userId }).toString()}` : null;
}
