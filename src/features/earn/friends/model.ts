import type { AddressBookEntry } from "@/device/addressBook";

/** An entry of the address book. Its name and number never go to a server or into a log. */
export interface DeviceContact {
  id: string;
  name: string;
  phoneNumber: string;
  /** Always false, because contacts are not uploaded to be matched. */
  isZorviUser: boolean;
  avatar?: string | undefined;
}

/** A user who is connected to the signed-in user on the backend. */
export interface FriendEntry {
  /** The id of the connection, not of the friend's account. */
  id: string;
  name: string;
  phoneNumber: string;
  avatar?: string | undefined;
  points: number;
  referrals: number;
}

export interface ContactRecord {
  id: string;
  connectedUser?: {
    username?: string | null;
    avatarUrl?: string | null;
    stats?: { availablePoints: number; invitationCount: number } | null;
  } | null;
}

export const toDeviceContacts = (entries: AddressBookEntry[]): DeviceContact[] =>
  entries.flatMap(({ id, name, phones, picture }) => {
    const phone = phones?.[0];
    if (!id || !name || !phone) return [];
    const avatar = picture ?? undefined;
    return [{ id, name, phoneNumber: phone.number ?? "", isZorviUser: false, avatar }];
  });

/** Undefined for a record that lacks its id, its user or the user's figures. */
export function toFriend(record: ContactRecord | null): FriendEntry | undefined {
  const { id, connectedUser } = record ?? {};
  if (!id || !connectedUser?.stats) return undefined;
  return {
    id,
    name: connectedUser.username || "Unknown User",
    phoneNumber: "",
    avatar: connectedUser.avatarUrl ?? undefined,
    points: connectedUser.stats.availablePoints,
    referrals: connectedUser.stats.invitationCount,
  };
}

export function filterByName<Person extends { name: string }>(people: Person[], query: string) {
  if (query === "") return people;
  const wanted = query.toLowerCase();
  return people.filter(({ name }) => name.toLowerCase().includes(wanted));
}
