import { useAtomValue } from "jotai";
import { unwrap } from "jotai/utils";
import { useEffect, useRef } from "react";
import { analyticsService } from "@/core/analytics/analyticsService";
import { watchDurableEvents } from "@/core/analytics/durableEvents";
import { logger } from "@/core/logger";
import { userPreferenceAtom } from "@/core/preferences";
import { userCredentialAtom } from "@/core/session/session";
import { setDocumentLanguage } from "@/device/documentLanguage";
import { i18n } from "@/i18n/i18n";

const languageLog = logger.child({ hook: "useInitializeLanguage" });
const analyticsLog = logger.child({ hook: "useAnalyticsInitialization" });

/** Undefined until loaded. Suspending here would block the whole app. */
const preferenceAtom = unwrap(userPreferenceAtom);

/** Shows the app in the language that the user has chosen. */
export function useInitializeLanguage() {
  const savedLanguage = useAtomValue(preferenceAtom)?.language;
  useEffect(() => {
    const currentLanguage = i18n.language;
    if (!savedLanguage || savedLanguage === currentLanguage) return;
    languageLog.info("Initializing language from saved preference", {
      savedLanguage,
      currentLanguage,
    });
    i18n
      .changeLanguage(savedLanguage)
      .catch((error: unknown) => languageLog.error("Failed to initialize language", error));
  }, [savedLanguage]);

  useEffect(() => {
    const onChange = (language: string) => {
      languageLog.info("Language changed", { language });
      setDocumentLanguage(language);
    };
    setDocumentLanguage(i18n.language);
    i18n.on("languageChanged", onChange);
    return () => i18n.off("languageChanged", onChange);
  }, []);
}

/** Starts analytics once it is known who is signed in. */
export function useAnalyticsInitialization() {
  const credential = useAtomValue(userCredentialAtom);
  useEffect(() => watchDurableEvents(), []);
  const started = useRef(false);
  useEffect(() => {
    if (credential === undefined || started.current) return;
    started.current = true;
    analyticsService.initialize(credential?.userId);
    void analyticsService
      .logCustomEvent("app_opened", { timestamp: Date.now() })
      .then(() => analyticsLog.info("Analytics initialized successfully in guest mode"));
  }, [credential]);
}

export function LanguageInitializer() {
  useInitializeLanguage();
  return null;
}

export function AnalyticsInitializer() {
  useAnalyticsInitialization();
  return null;
}
