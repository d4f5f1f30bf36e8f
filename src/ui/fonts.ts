import { loadAsync, useFonts } from "expo-font";
// Each file by its own path: the packages' main modules would bundle every weight.
import Inter_400Regular from "@expo-google-fonts/inter/400Regular/Inter_400Regular.ttf";
import Inter_600SemiBold from "@expo-google-fonts/inter/600SemiBold/Inter_600SemiBold.ttf";
import OleoScriptSwashCaps_400Regular from "@expo-google-fonts/oleo-script-swash-caps/OleoScriptSwashCaps_400Regular.ttf";
import Outfit_600SemiBold from "@expo-google-fonts/outfit/600SemiBold/Outfit_600SemiBold.ttf";

const fonts = {
  Inter_400Regular,
  Inter_600SemiBold,
  OleoScriptSwashCaps_400Regular,
  Outfit_600SemiBold,
};

// Begins while the first screen's code is still being read; a failure is told by the hook below.
loadAsync(fonts).catch(() => {});

/** Whether texts can be drawn. A font that fails to load must not keep anybody from their money. */
export function useAppFonts(): boolean {
  const [loaded, error] = useFonts(fonts);
  return loaded || error !== null;
}
