import { isAvailableAsync } from "expo-sharing";
import { Share } from "react-native";

export const canShare = isAvailableAsync;

/** Opens the system's share sheet with a text; false when the user closed it without sharing. */
export async function shareText(message: string) {
  const { action } = await Share.share({ message });
  return action === Share.sharedAction;
}
