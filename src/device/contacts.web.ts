import type { AddressBookEntry, ContactsPermission } from "./addressBook";
import { sampleContacts } from "./sampleContacts";

const permissionKey = "zorvi.contacts_permission";
/** A journey can store a list of its own here. */
const addressBookKey = "zorvi.address_book";

export const contactsPermission = async () =>
  (localStorage.getItem(permissionKey) ?? "undetermined") as ContactsPermission;

/** A browser has no address book, so a confirm dialog simulates the system's request. */
function decide() {
  const allowed = window.confirm("Allow Zorvi to read your contacts?");
  localStorage.setItem(permissionKey, allowed ? "granted" : "denied");
}

/** Like a phone, it asks only once. */
export async function askContactsPermission() {
  if ((await contactsPermission()) === "undetermined") decide();
  return contactsPermission();
}

export async function readAddressBook(): Promise<AddressBookEntry[]> {
  const stored = localStorage.getItem(addressBookKey);
  return stored ? (JSON.parse(stored) as AddressBookEntry[]) : sampleContacts;
}

export const openContactsSettings = async () => decide();
