import { logger } from "@/core/logger";
import { AsyncStorageKey } from "@/core/storageKeys";
import { userRecord } from "@/core/userStorage";

/*
 * The backend calls a user new only in the reply to their sign-up. The phone therefore remembers what they
 * are due, until they have it: a request may fail, or the app may end, right after the sign-up.
 */

/** The points for getting the app, and the screen of the invitation that they signed up with. */
export type Due = "points" | "invitation";

const log = logger.child({ module: "newcomer" });
const record = userRecord<Due[]>(AsyncStorageKey.DueToNewcomer);

const ignore = (error: unknown) => log.warn("Failed to note what a newcomer is due", error);

export const rememberNewcomer = (userId: string) =>
  record.write(userId, ["invitation", "points"]).catch(ignore);

export const dueTo = async (userId: string) => (await record.read(userId).catch(ignore)) ?? [];

export async function noteReceived(userId: string, received: Due) {
  const rest = (await dueTo(userId)).filter((due) => due !== received);
  await (rest.length > 0 ? record.write(userId, rest) : record.remove(userId)).catch(ignore);
}
