import {
  Contact,
  ContactField,
  ContactsSortOrder,
  getPermissionsAsync,
  requestPermissionsAsync,
} from "expo-contacts";
import { Linking } from "react-native";
import type { AddressBookEntry, ContactsPermission } from "./addressBook";

/** Reads the permission without asking the user. */
export const contactsPermission = async (): Promise<ContactsPermission> =>
  (await getPermissionsAsync()).status;

export const askContactsPermission = async (): Promise<ContactsPermission> =>
  (await requestPermissionsAsync()).status;

/** The whole address book, sorted by first name. */
export async function readAddressBook(): Promise<AddressBookEntry[]> {
  // iOS writes every requested picture to a file, so the full-size ones would make this slow.
  const contacts = await Contact.getAllDetails(
    [ContactField.FULL_NAME, ContactField.PHONES, ContactField.THUMBNAIL] as const,
    { sortOrder: ContactsSortOrder.GivenName },
  );
  return contacts.map(({ id, fullName, phones, thumbnail }) => ({
    id,
    name: fullName,
    phones,
    picture: thumbnail,
  }));
}

/** Opens the app's page in the system settings, where access is given and withdrawn. */
export const openContactsSettings = () => Linking.openSettings();
