import { useActionSheet } from "@expo/react-native-action-sheet";

/** Returns a function that offers some labels and "Cancel" in an action sheet. */
export function useChoose() {
  const { showActionSheetWithOptions } = useActionSheet();
  return (labels: string[], onChoose: (index: number) => void) =>
    showActionSheetWithOptions(
      { options: [...labels, "Cancel"], cancelButtonIndex: labels.length },
      (index) => {
        if (index !== undefined && index < labels.length) onChoose(index);
      },
    );
}
