import { useActionSheet } from "@expo/react-native-action-sheet";
import { useNavigation } from "expo-router";
import type { TextStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useScreenSize } from "@/device/screenSize";

interface ChoiceSheet {
  title?: string;
  message?: string;
  options: string[];
  /** The label of the last row, which chooses nothing. */
  cancel: string;
}

/** An iPhone draws a sheet of its own and takes none of this. */
const look = {
  titleTextStyle: {
    fontFamily: "Inter_600SemiBold",
    fontWeight: 600,
    fontSize: 18,
    color: "#212529",
  },
  messageTextStyle: { fontFamily: "Inter_400Regular", fontSize: 14, color: "#6c757d" },
  textStyle: { fontFamily: "Inter_400Regular", fontSize: 16, color: "#212529" },
} satisfies Record<string, TextStyle>;

/**
 * Returns a function that offers a few short options in a sheet. The library's sheet can't be closed
 * by code and stays over whatever a link opens, so a choice counts only while its screen is in front.
 */
export function useChoiceSheet() {
  const navigation = useNavigation();
  const { showActionSheetWithOptions } = useActionSheet();
  const { bottom } = useSafeAreaInsets();
  const { height } = useScreenSize();
  const containerStyle = {
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    paddingBottom: bottom,
    // The options scroll only under a limit; without one, a long list runs off the top.
    maxHeight: height * 0.85,
  };
  return ({ options, cancel, ...texts }: ChoiceSheet, onChoose: (index: number) => void) =>
    showActionSheetWithOptions(
      {
        ...look,
        ...texts,
        containerStyle,
        options: [...options, cancel],
        cancelButtonIndex: options.length,
      },
      (index = options.length) => {
        if (index < options.length && navigation.isFocused()) onChoose(index);
      },
    );
}
