import type { ContactsPermission } from "./addressBook";
import { sampleContacts } from "./sampleContacts";

/** The simulated phone, which a test may change. `answer` is the user's answer to the request. */
export const contactsDevice = {
  permission: "undetermined" as ContactsPermission,
  answer: "granted" as ContactsPermission,
  entries: sampleContacts,
};

export const contactsPermission = async () => contactsDevice.permission;

export async function askContactsPermission() {
  if (contactsDevice.permission === "undetermined") {
    contactsDevice.permission = contactsDevice.answer;
  }
  return contactsDevice.permission;
}

export const readAddressBook = async () => contactsDevice.entries;
export const openContactsSettings = async () => {};
