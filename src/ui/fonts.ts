import { useEffect, useState } from "react";
// Each file by its own path: the packages' main modules would bundle every weight.
import Inter_400Regular from "@expo-google-fonts/inter/400Regular/Inter_400Regular.ttf";
import Inter_600SemiBold from "@expo-google-fonts/inter/600SemiBold/Inter_600SemiBold.ttf";
import OleoScriptSwashCaps_400Regular from "@expo-google-fonts/oleo-script-swash-caps/OleoScriptSwashCaps_400Regular.ttf";
import Outfit_600SemiBold from "@expo-google-fonts/outfit/600SemiBold/Outfit_600SemiBold.ttf";
import { logger } from "@/core/logger";
import { loadFonts } from "@/device/fonts";

// Begins with the module, so that the files arrive while the first screen's code is still being read.
const loading = loadFonts({
  Inter_400Regular,
  Inter_600SemiBold,
  OleoScriptSwashCaps_400Regular,
  Outfit_600SemiBold,
}).catch((error: unknown) => {
  // Texts then stand in the platform's own font: that must not keep anybody from their money.
  logger.warn("Fonts failed to load", error);
});

/** Whether texts can be drawn. */
export function useAppFonts(): boolean {
  const [ready, setReady] = useState(false);
  useEffect(() => {
    void loading.then(() => setReady(true));
  }, []);
  return ready;
}
