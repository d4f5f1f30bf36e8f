import { type AlertButton } from "react-native";

/** Browser dialogs have fixed buttons, so "OK" runs the first button whose style isn't "cancel". */
export function systemAlert(title: string, message?: string, buttons: AlertButton[] = []) {
  const text = [title, message].filter(Boolean).join("\n\n");
  const cancel = buttons.find(({ style }) => style === "cancel");
  const action = buttons.find((button) => button !== cancel);
  if (cancel && action) {
    (window.confirm(text) ? action : cancel).onPress?.();
  } else {
    window.alert(text);
    buttons[0]?.onPress?.();
  }
}
