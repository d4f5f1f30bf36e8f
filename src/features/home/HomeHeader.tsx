import { type ReactNode } from "react";
import { View } from "react-native";
import { useProfile } from "@/core/profile";
import { useTranslation } from "@/i18n/i18n";
import { HeaderActions } from "@/ui/HeaderActions";
import { ThemedText } from "@/ui/ThemedText";

export const GreetingRow = ({ greeting, children }: { greeting: string; children: ReactNode }) => (
  <View className="flex-row items-center gap-4 px-4 py-3">
    <ThemedText
      role="heading"
      type="Heading/MD/Semi-bold"
      numberOfLines={1}
      className="flex-1 text-neutral-900"
    >
      {greeting}
    </ThemedText>
    {children}
  </View>
);

export function HomeHeader() {
  const { t } = useTranslation();
  const { profile } = useProfile();
  return (
    <GreetingRow greeting={t("home.greeting", { username: profile?.username || "--" })}>
      <HeaderActions />
    </GreetingRow>
  );
}
