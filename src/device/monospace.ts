import { Platform } from "react-native";

/** iOS has no font named "monospace". */
export const monospaceFont = Platform.OS === "ios" ? "Menlo" : "monospace";
