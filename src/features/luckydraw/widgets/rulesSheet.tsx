import { View } from "react-native";
import { APP_SITE_URL } from "@/core/constants";
import { handleOpenInBrowser } from "@/core/browser";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { IcInfo } from "@/ui/icons/icInfo";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { OpenGift } from "../illustrations/gifts";

const rules = ["rule1", "rule2", "rule3", "rule4", "rule5", "rule6", "rule7"] as const;

export const InfoContent = () => <Rules texts="luckyDraw.info" termsPath="/luckydraw-terms" />;

interface RulesProps {
  texts: "luckyDraw.info" | "fridayDraw.infoSheet";
  /** The page of the full rules on our site. */
  termsPath: string;
}

export function Rules({ texts, termsPath }: RulesProps) {
  const { t } = useTranslation(texts);
  return (
    <View className="gap-4 pb-2">
      <View className="items-center gap-4">
        <OpenGift />
        <ThemedText
          role="heading"
          type="Heading/SM/Semi-bold"
          className="text-center text-neutral-900"
        >
          {t("title")}
        </ThemedText>
      </View>
      <View className="gap-2">
        {rules.map((rule) => (
          <View key={rule} className="flex-row gap-1">
            <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-700">
              {"• "}
            </ThemedText>
            <ThemedText type="Body/SM/Regular" className="flex-1 leading-5 text-neutral-700">
              {t(rule)}
            </ThemedText>
          </View>
        ))}
      </View>
      <ThemedText type="Body/SM/Semi-bold" className="leading-5 text-neutral-900">
        {t("appleDisclaimer")}
      </ThemedText>
      <Button variant="link" onPress={() => void handleOpenInBrowser(APP_SITE_URL + termsPath)}>
        <Text>👉🏽 {t("viewFullRules")}</Text>
      </Button>
    </View>
  );
}

export function useShowLuckyDrawInfo() {
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({
      component: InfoContent,
      options: {
        snapPoints: ["90%"],
        initialSnapIndex: 0,
        enablePanDownToClose: true,
        enableDynamicSizing: true,
      },
    });
}

/** The info icon that opens the rules. */
export function RulesButton() {
  const { t } = useTranslation();
  return (
    <Pressable
      role="button"
      aria-label={t("luckyDraw.info.title")}
      onPress={useShowLuckyDrawInfo()}
      className="size-11 items-center justify-center rounded-full active:opacity-60"
    >
      <IcInfo className="size-5 text-neutral-700" />
    </Pressable>
  );
}

export const RulesHeader = () => (
  <NavigationHeader className="justify-between pl-2">
    <RulesButton />
  </NavigationHeader>
);
