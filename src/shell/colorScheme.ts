import { useColorScheme as useScheme } from "nativewind";
import { Colors } from "@/ui/theme";

export function useColorScheme() {
  const { colorScheme, setColorScheme, toggleColorScheme } = useScheme();
  return {
    colorScheme: colorScheme ?? "dark",
    isDarkColorScheme: colorScheme === "dark",
    setColorScheme,
    toggleColorScheme,
  };
}

/** The colour given for the current scheme, else the theme's own of that name. */
export function useThemeColor(
  colors: { light?: string; dark?: string },
  name: keyof typeof Colors.light & keyof typeof Colors.dark,
): string {
  const { colorScheme } = useColorScheme();
  return colors[colorScheme] ?? Colors[colorScheme][name];
}
