import { useSetAtom } from "jotai";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { logger } from "@/core/logger";
import { userLanguageAtom } from "@/core/preferences";
import { getLanguageName, languages, useTranslation, type Language } from "@/i18n/i18n";
import { Check } from "@/ui/icons/check";
import { useGlobalModal, type SheetContentProps } from "@/ui/modal/modalStack";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

export function LanguagePickerContent({ onDismiss }: SheetContentProps) {
  const { t, i18n } = useTranslation("settings");
  const saveLanguage = useSetAtom(userLanguageAtom);

  async function handleChangeLanguage(language: Language) {
    try {
      await i18n.changeLanguage(language);
      await saveLanguage(language);
      onDismiss();
    } catch (error) {
      logger.error("Failed to change the language", error);
    }
  }

  return (
    <View role="radiogroup" aria-label={t("selectLanguage")} className="gap-2">
      {languages.map((language) => {
        const isCurrent = language === i18n.language;
        return (
          <Pressable
            key={language}
            role="radio"
            aria-checked={isCurrent}
            onPress={() => void handleChangeLanguage(language)}
            className={cn(
              "min-h-11 flex-row items-center justify-between rounded-2xl border px-4 py-3",
              isCurrent ? "border-neutral-900 bg-neutral-100" : "border-neutral-200 bg-white",
            )}
          >
            <ThemedText type={isCurrent ? "Body/MD/Semi-bold" : "Body/MD/Regular"}>
              {getLanguageName(language)}
            </ThemedText>
            {isCurrent && <Check className="size-5 text-neutral-900" />}
          </Pressable>
        );
      })}
    </View>
  );
}

export function useShowLanguagePicker() {
  const { t } = useTranslation("settings");
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({
      title: t("selectLanguage"),
      component: LanguagePickerContent,
      options: {
        snapPoints: ["40%"],
        initialSnapIndex: 0,
        enablePanDownToClose: true,
        // On a small phone, 40% would hide the third language.
        enableDynamicSizing: true,
      },
    });
}
