import type { IdType } from "@/features/card/applicationRecord/model";

export const idTypes: Record<IdType, string> = {
  idCard: "National ID",
  passport: "Passport",
  drivers: "Driver's License",
  residencePermit: "Residence Permit",
};

export interface Identity {
  countryOfIssue: string | undefined;
  uploadIdType: IdType | undefined;
  /** Already trimmed. */
  nationalId: string;
}

/** The name of the first validation message that applies. */
export function problemWith({ countryOfIssue, uploadIdType, nationalId }: Identity) {
  if (!countryOfIssue) return "countryRequired";
  if (!uploadIdType) return "idTypeRequired";
  if (!nationalId) return "idNumberRequired";
  if (nationalId.length < 5) return "idNumberInvalid";
  // For the United States the number is the social security number, whatever the document.
  return countryOfIssue === "US" && nationalId.length !== 9 ? "ssnInvalid" : undefined;
}
