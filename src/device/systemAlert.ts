import { Alert, type AlertButton } from "react-native";

/** Shows the native alert. Without buttons, it gets a single one that closes it. */
export function systemAlert(title: string, message?: string, buttons?: AlertButton[]) {
  const cancel = buttons?.find(({ style }) => style === "cancel");
  // Android closes an alert without an answer when another one opens.
  Alert.alert(title, message, buttons, { onDismiss: () => cancel?.onPress?.() });
}
