import { useColorScheme as useScheme } from "nativewind";
import { Colors } from "@/ui/theme";

export function useColorScheme() {
  const scheme = useScheme();
  return {
    ...scheme,
    colorScheme: scheme.colorScheme ?? "dark",
    isDarkColorScheme: scheme.colorScheme === "dark",
  };
}

/** The given colour for the current scheme, or else the theme's colour of that name. */
export function useThemeColor(
  colors: { light?: string; dark?: string },
  name: keyof typeof Colors.light,
): string {
  const { colorScheme } = useColorScheme();
  return colors[colorScheme] ?? Colors[colorScheme][name];
}
