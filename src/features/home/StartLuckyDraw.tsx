import { router } from "expo-router";
import { View } from "react-native";
import { GiftBox } from "@/features/luckydraw/illustrations/gifts";
import { RulesButton } from "@/features/luckydraw/widgets/rulesSheet";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

/** Invites the user to create a lucky draw. */
export function StartLuckyDraw() {
  const { t } = useTranslation("home");
  return (
    <View className="items-center">
      <GiftBox size={64} />
      {/* The padding balances the info button, so that the title itself is centred. */}
      <View className="flex-row items-center pl-11">
        <ThemedText
          role="heading"
          type="Heading/SM/Semi-bold"
          className="shrink text-center text-neutral-900"
        >
          {t("startLuckyDrawTitle")}
        </ThemedText>
        <RulesButton />
      </View>
      <ThemedText
        type="Body/SM/Regular"
        className="w-[278px] text-center leading-5 text-neutral-700"
      >
        {t("startLuckyDrawDesc")}
      </ThemedText>
      <Button className="mt-4 bg-neutral-900 px-6" onPress={() => router.push("/luckydraw/create")}>
        <Text>{t("createLuckyDrawTitle")}</Text>
      </Button>
    </View>
  );
}
