import { useEffect, useState } from "react";
// Each font is imported by its path, because the packages' index modules would bundle every weight.
import Inter_400Regular from "@expo-google-fonts/inter/400Regular/Inter_400Regular.ttf";
import Inter_600SemiBold from "@expo-google-fonts/inter/600SemiBold/Inter_600SemiBold.ttf";
import OleoScriptSwashCaps_400Regular from "@expo-google-fonts/oleo-script-swash-caps/OleoScriptSwashCaps_400Regular.ttf";
import Outfit_600SemiBold from "@expo-google-fonts/outfit/600SemiBold/Outfit_600SemiBold.ttf";
import { logger } from "@/core/logger";
import { loadFonts } from "@/device/fonts";

// Loading starts on import, so that the fonts download while the first screen's code is evaluated.
const loading = loadFonts({
  Inter_400Regular,
  Inter_600SemiBold,
  OleoScriptSwashCaps_400Regular,
  Outfit_600SemiBold,
}).catch((error: unknown) => {
  // Texts fall back to the system font. A missing font must not block the app.
  logger.warn("Fonts failed to load", error);
});

/** Whether font loading has finished, successfully or not. */
export function useAppFonts(): boolean {
  const [ready, setReady] = useState(false);
  useEffect(() => {
    void loading.then(() => setReady(true));
  }, []);
  return ready;
}
