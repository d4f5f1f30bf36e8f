import { Refusal } from "../../world";
import { isCountry } from "./wishList";

/** Where the card is not offered. */
export const notAllowedCountries = ["BY", "CN", "CU", "IN", "IR", "KP", "RU", "SY", "VE", "VN"];

const matches = (pattern: RegExp) => (value: unknown) =>
  typeof value === "string" && pattern.test(value);
const isText = matches(/\S/);

export const isAddress = (address: any) =>
  [address?.line1, address?.city, address?.region, address?.country].every(isText) &&
  matches(/^[A-Za-z0-9 -]{1,9}$/)(address.postalCode) &&
  isCountry(address.countryCode);

/** Every field that the app may send. A commit needs all of them. */
const rules: Record<string, (value: unknown) => boolean> = {
  firstName: isText,
  lastName: isText,
  birthDate: matches(/^\d{4}-\d\d-\d\d$/),
  phoneCountryCode: matches(/^\d{1,4}$/),
  phoneNumber: isText,
  email: matches(/^\S+@\S+$/),
  walletAddress: matches(/^0x[0-9a-f]{40}$/i),
  address: isAddress,
  occupation: isText,
  annualSalary: matches(/^\d*\.?\d*$/),
  accountPurpose: matches(/^[1-5]$/),
  expectedMonthlyVolume: isText,
  nationalId: isText,
  countryOfIssue: isCountry,
  uploadIdType: matches(/^(idCard|passport|drivers|residencePermit)$/),
  isTermsOfServiceAccepted: (value) => value === true,
};

export function checkFields(fields: Record<string, unknown>) {
  for (const [name, value] of Object.entries(fields)) {
    if (!rules[name]?.(value)) throw new Refusal(400, `${name} is not valid`, "VALIDATION_FAILED");
  }
}

/** Why the card platform would decline to take the application, if it would. */
export function complaintAbout(application: Record<string, any>): string | undefined {
  const missing = Object.keys(rules).filter((name) => application[name] === undefined);
  if (missing.length > 0) return `Missing ${missing.join(", ")}`;
  if (!/[1-9]/.test(application.phoneNumber)) return "Phone invalid";
  if (notAllowedCountries.includes(application.address.countryCode)) return "Country not supported";
  return undefined;
}

/** What a person who has filled in every step would have sent. */
export const sampleFields = {
  birthDate: "1990-03-05",
  phoneCountryCode: "61",
  phoneNumber: "491570156",
  address: {
    line1: "12 Harbour Street",
    city: "Sydney",
    region: "NSW",
    postalCode: "2000",
    country: "Australia",
    countryCode: "AU",
  },
  occupation: "11-1011",
  annualSalary: "85000",
  accountPurpose: "1",
  expectedMonthlyVolume: "Less than $1,000",
  nationalId: "PA0000001",
  countryOfIssue: "AU",
  uploadIdType: "passport",
  isTermsOfServiceAccepted: true,
};
