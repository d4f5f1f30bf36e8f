import { Alert, type AlertButton } from "react-native";

/** Shows the native alert. Without buttons, it gets a single one that closes it. */
export function systemAlert(title: string, message?: string, buttons?: AlertButton[]) {
  Alert.alert(title, message, buttons);
}
