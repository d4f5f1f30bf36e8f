import type { FridayDrawAssistRecord } from "../replies";

/** The newest help that earned the user entries, else the newest of all. */
export const pickShownRecord = (newestFirst: FridayDrawAssistRecord[]) =>
  newestFirst.find(
    (record) =>
      record.inviteePotentialEntriesClaimed ||
      (record.inviteeEntriesAwarded ?? 0) > 0 ||
      (record.inviteePotentialEntiresForInvitee ?? 0) > 0,
  ) ?? newestFirst[0];

export const resolveJoinedEntries = (record: FridayDrawAssistRecord) =>
  record.inviteeEntriesAwarded ||
  record.inviteePotentialEntiresForInvitee ||
  record.inviterEntriesAwarded ||
  0;

export const resolveInviterHeading = ({ inviter }: FridayDrawAssistRecord) =>
  inviter?.displayName?.trim() || inviter?.username?.trim() || null;

export function resolveInviterHandle({ inviter }: FridayDrawAssistRecord) {
  const username = inviter?.username?.trim();
  return username ? `@${username}` : inviter?.displayName?.trim() || null;
}
