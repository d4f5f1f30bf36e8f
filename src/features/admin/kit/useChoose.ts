import { useActionSheet } from "@expo/react-native-action-sheet";
import { useWindowDimensions } from "react-native";

/** Returns a function that offers some labels and "Cancel" in an action sheet. */
export function useChoose() {
  const { showActionSheetWithOptions } = useActionSheet();
  // Outside iOS the sheet scrolls only with a limit; without one, a long list runs off the top.
  const containerStyle = { maxHeight: useWindowDimensions().height * 0.85 };
  return (labels: string[], onChoose: (index: number) => void) =>
    showActionSheetWithOptions(
      { options: [...labels, "Cancel"], cancelButtonIndex: labels.length, containerStyle },
      (index) => {
        if (index !== undefined && index < labels.length) onChoose(index);
      },
    );
}
