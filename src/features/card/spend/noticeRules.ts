import { ID_TYPES } from "../applicationRecord/model";
import {
  getProgress,
  getResumeStep,
  uploadsOf,
  type Application,
} from "../applicationRecord/progress";
import { pageOf, stepNames, steps } from "../applicationRecord/steps";

export type Notice =
  "pending" | "locked" | "manualReview" | "needsInformation" | "approved" | "denied" | "canceled";

/** What stands below the card for a user who has none. Nothing while a finished application awaits its status. */
export function noticeOf(application: Application): Notice | "offer" | undefined {
  const status = application?.applicationStatus;
  switch (status) {
    case "pending":
    case "locked":
    case "manualReview":
    case "needsInformation":
    case "approved":
    case "denied":
    case "canceled":
      return status;
    default:
      if (getProgress(application) !== "uploadedSelfie") return "offer";
      return status === "needsVerification" ? "needsInformation" : undefined;
  }
}

/**
 * An upload that breaks off can leave the front of an ID without its back, and each new attempt sends the front again.
 * An entry need not name its side; then only their number tells.
 */
function lacksSide(application: Application) {
  const { uploadIdType = "passport" } = application ?? {};
  const sides = uploadsOf(application, ID_TYPES);
  const isFront = (entry: string) => entry.includes("front");
  return uploadIdType !== "passport" && (sides.length === 1 || sides.every(isFront));
}

/** The screen at which the application goes on. */
export function resumeRouteOf(application: Application) {
  const { step: number, idType } = getResumeStep(application);
  const step = stepNames[number] ?? "eligibility";
  // The card platform takes no documents before it has accepted what the identity step submits.
  const isSubmitted = application?.vevozavoUserId && application.applicationStatus !== "notStarted";
  if (step === "document" && !isSubmitted) return steps.identity;
  if (step === "selfie" && lacksSide(application)) return pageOf("document");
  return pageOf(step, idType);
}

export function agreementsRouteOf(application: Application) {
  const countries = [application?.address?.countryCode, application?.countryOfIssue];
  const isUS = countries.some((code) => code === "US" || code === "USA");
  return isUS ? "/card-activation/agreements-us" : "/card-activation/agreements";
}
