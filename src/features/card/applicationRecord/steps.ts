import type { IdType } from "./model";

/**
 * The application's steps in their order. Their numbers, the progress bar and the ways on and back
 * follow from this table.
 */
export const steps = {
  eligibility: "/card-application/check-eligibility",
  personal: "/card-application/personal-info",
  address: "/card-application/address-info",
  occupation: "/card-application/occupation-info",
  identity: "/card-application/identity-verification",
  document: "/card-application/document-upload",
  selfie: "/card-application/selfie-upload",
  review: "/card-application/review",
} as const;

export type Step = keyof typeof steps;

/** The document step's page for everything but a passport, which alone has one side. */
const twoSidedDocument = "/card-application/proof-of-identity";

/**
 * The back button of every other step leads to the one before. The first has none, and the document
 * step's is disabled, because the identity step has submitted the application.
 */
export const backExceptions: Partial<Record<Step, "hidden" | "disabled">> = {
  personal: "hidden",
  document: "disabled",
};

export const stepNames = Object.keys(steps) as Step[];
export const routes = Object.values(steps);

/** The eligibility step is not counted. */
export const totalSteps = routes.length - 1;

export const numberOf = (step: Step) => stepNames.indexOf(step);

/** The document step chooses its page by the kind of ID. */
export const pageOf = (step: Step, idType?: IdType) =>
  step === "document" && idType !== "passport" ? twoSidedDocument : steps[step];

export const pageAfter = (step: Step, idType?: IdType) =>
  pageOf(stepNames[numberOf(step) + 1]!, idType);

export const pageBefore = (step: Step, idType?: IdType) =>
  pageOf(stepNames[numberOf(step) - 1]!, idType);
