import { View } from "react-native";
import { useProfile } from "@/core/profile";
import { useTranslation } from "@/i18n/i18n";
import { HeaderActions } from "@/ui/HeaderActions";
import { ThemedText } from "@/ui/ThemedText";

export function HomeHeader() {
  const { t } = useTranslation();
  const { profile } = useProfile();
  return (
    <View className="flex-row items-center gap-4 px-4 py-3">
      <ThemedText
        role="heading"
        type="Heading/MD/Semi-bold"
        numberOfLines={1}
        className="flex-1 text-neutral-900"
      >
        {t("home.greeting", { username: profile?.username || "--" })}
      </ThemedText>
      <HeaderActions />
    </View>
  );
}
