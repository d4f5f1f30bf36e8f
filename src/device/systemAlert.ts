import { Alert, type AlertButton } from "react-native";

/** Opens the system's own dialog; without buttons it has one that closes it. */
export function systemAlert(title: string, message?: string, buttons?: AlertButton[]) {
  Alert.alert(title, message, buttons);
}
