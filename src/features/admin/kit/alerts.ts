import { rawMessageOf } from "@/core/api/errors";
import { systemAlert } from "@/device/systemAlert";

export const alertSuccess = (message: string, onOk?: () => void) =>
  systemAlert("Success", message, onOk && [{ text: "OK", onPress: onOk }]);

export const alertError = (message: string) => systemAlert("Error", message);
export const alertValidation = (message: string) => systemAlert("Validation", message);

/** Runs a command and shows its failure, with `fallback` when the failure has no message. */
export async function attempt(fallback: string, command: () => Promise<unknown>) {
  try {
    await command();
  } catch (error) {
    alertError(rawMessageOf(error, fallback));
  }
}

/** Asks before an action that can't be taken back. */
export const confirmAction = (
  title: string,
  message: string,
  button: string,
  action: () => unknown,
) =>
  systemAlert(title, message, [
    { text: "Cancel", style: "cancel" },
    { text: button, style: "destructive", onPress: () => void action() },
  ]);
