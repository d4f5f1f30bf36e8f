import type { CardApplication } from "@/features/card/applicationRecord/model";

export const emptyDetails = {
  firstName: "",
  lastName: "",
  /** "yyyy-MM-dd". It is kept as a text, so that no time zone can move it to another day. */
  birthDate: "",
  phoneCountryCode: "1",
  phoneNumber: "",
};

export type PersonalDetails = typeof emptyDetails;

/** What the record holds replaces what was typed; its empty fields leave the form alone. */
export const withSaved = (
  form: PersonalDetails,
  saved: CardApplication | null | undefined,
): PersonalDetails => ({
  firstName: saved?.firstName || form.firstName,
  lastName: saved?.lastName || form.lastName,
  birthDate: saved?.birthDate?.match(/^\d{4}-\d\d-\d\d/)?.[0] ?? form.birthDate,
  phoneCountryCode: saved?.phoneCountryCode || form.phoneCountryCode,
  phoneNumber: saved?.phoneNumber || form.phoneNumber,
});

/** That day on the device's calendar. `Date` would read the text itself as UTC. */
export function localDateOf(text: string) {
  const [year = 0, month = 1, day] = text.split("-").map(Number);
  return new Date(year, month - 1, day, 12);
}

/** The name of the first validation message that applies. */
export function problemWith({ firstName, lastName, birthDate, phoneNumber }: PersonalDetails) {
  if (!firstName.trim()) return "firstNameRequired";
  if (!lastName.trim()) return "lastNameRequired";
  if (!birthDate) return "dateOfBirthRequired";
  if (!phoneNumber.trim()) return "phoneRequired";
  const digits = phoneNumber.replace(/\D/g, "").length;
  return digits < 7 || digits > 15 ? "phoneInvalid" : undefined;
}
