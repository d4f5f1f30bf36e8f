import { Vibration } from "react-native";
import * as Haptics from "expo-haptics";

type Impact = "light" | "medium" | "heavy" | "soft" | "rigid";
type Notice = "success" | "warning" | "error";

const impacts: Record<Impact, Haptics.ImpactFeedbackStyle> = {
  light: Haptics.ImpactFeedbackStyle.Light,
  medium: Haptics.ImpactFeedbackStyle.Medium,
  heavy: Haptics.ImpactFeedbackStyle.Heavy,
  soft: Haptics.ImpactFeedbackStyle.Soft,
  rigid: Haptics.ImpactFeedbackStyle.Rigid,
};
const notices: Record<Notice, Haptics.NotificationFeedbackType> = {
  success: Haptics.NotificationFeedbackType.Success,
  warning: Haptics.NotificationFeedbackType.Warning,
  error: Haptics.NotificationFeedbackType.Error,
};

/** These three reject on a device without haptics. */
export const impact = (style: Impact): Promise<void> => Haptics.impactAsync(impacts[style]);
export const notice = (kind: Notice): Promise<void> => Haptics.notificationAsync(notices[kind]);
export const selection = (): Promise<void> => Haptics.selectionAsync();

/** Takes milliseconds. A list alternates pause and vibration, and repeats until `stopVibration`. */
export const vibrate = (timings: number | number[]): void =>
  Vibration.vibrate(timings, Array.isArray(timings));
export const stopVibration = (): void => Vibration.cancel();
