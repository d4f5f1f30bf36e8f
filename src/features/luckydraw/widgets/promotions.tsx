import { useRouter } from "expo-router";
import { Linking, View } from "react-native";
import { X_LINK } from "@/core/constants";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { ArrowRight } from "@/ui/icons/arrowRight";
import { X } from "@/ui/icons/X";
import { RoundButton } from "@/ui/RoundButton";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { CoinStacks, Rocket } from "../illustrations/scenes";

const handleFollowOnX = () =>
  Linking.openURL(X_LINK).catch((error: unknown) => logger.error("Failed to open X", error));

export function FollowCard({ text }: { text?: string | undefined }) {
  const { t } = useTranslation("luckyDrawExpired");
  return (
    <View className="items-start gap-4 overflow-hidden rounded-2xl bg-neutral-900 p-4">
      <View className="absolute bottom-0 right-0">
        <CoinStacks />
      </View>
      <ThemedText type="Heading/XSM/Semi-bold" className="pr-24 text-white">
        {text ?? t("followZorviTitle")}
      </ThemedText>
      <Button
        size="sm"
        aria-label={`${t("followUsTitle")} X`}
        onPress={() => void handleFollowOnX()}
        className="rounded-full bg-white px-4"
      >
        <Text className="text-sm text-neutral-900">{t("followUsTitle")}</Text>
        <X className="size-4 text-neutral-900" />
      </Button>
    </View>
  );
}

export function BoostCard() {
  const { t } = useTranslation();
  const router = useRouter();
  const text = t("fridayDraw.noPrize.boostRewards");
  return (
    <View className="items-start gap-4 overflow-hidden rounded-2xl bg-neutral-100 p-4">
      <View className="absolute bottom-0 right-0">
        <Rocket />
      </View>
      <ThemedText type="Heading/XSM/Semi-bold" className="pr-24 text-neutral-900">
        {text}
      </ThemedText>
      <RoundButton
        aria-label={text}
        onPress={() => router.dismissTo("/earn")}
        className="size-10 bg-neutral-900"
      >
        <ArrowRight className="size-4 text-white" />
      </RoundButton>
    </View>
  );
}

/** What is offered to somebody who leaves without a prize. */
export const Promotions = () => (
  <View className="gap-3">
    <FollowCard />
    <BoostCard />
  </View>
);
