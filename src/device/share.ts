import { isAvailableAsync } from "expo-sharing";
import { Share } from "react-native";

export const hasShareSheet = true;
export const canShare = isAvailableAsync;

/** Opens the system's share sheet with a text; false when the user closed it without sharing. */
export async function shareText(message: string, dialogTitle?: string) {
  const { action } = await Share.share({ message }, { dialogTitle });
  return action === Share.sharedAction;
}
