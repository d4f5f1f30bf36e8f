import { router } from "expo-router";
import { useTranslation } from "@/i18n/i18n";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

/** Closes every page of the application. What was saved stays on the server. */
export const leaveApplication = () => router.dismissTo("/spend");

/** A borderless button at the right end of a header. */
export const TextButton = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Pressable
    role="button"
    onPress={onPress}
    className="-mr-4 ml-auto h-12 justify-center px-4 active:opacity-60"
  >
    <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
      {label}
    </ThemedText>
  </Pressable>
);

export function CloseButton() {
  const { t } = useTranslation();
  return <TextButton label={t("common.close")} onPress={leaveApplication} />;
}
