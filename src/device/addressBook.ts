export type ContactsPermission = "granted" | "denied" | "undetermined";

/** One entry of the device's address book. Any part of it may be missing. */
export interface AddressBookEntry {
  id?: string | null | undefined;
  name?: string | null | undefined;
  phones?: { number?: string | null | undefined }[] | null | undefined;
  picture?: string | null | undefined;
}
