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

/** The colour given for the current scheme, else the theme's own of that name. */
export function useThemeColor(
  colors: { light?: string; dark?: string },
  name: keyof typeof Colors.light,
): string {
  const { colorScheme } = useColorScheme();
  return colors[colorScheme] ?? Colors[colorScheme][name];
}
