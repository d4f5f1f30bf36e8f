import { useRouter } from "expo-router";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Gradient, PLAY_GRADIENT } from "@/ui/Gradient";
import { Pressable } from "@/ui/Pressable";
import { SectionTitle } from "@/ui/TabHeader";
import { Text } from "@/ui/Text";
import { ThemedText, type ThemedTextType } from "@/ui/ThemedText";
import { GiftBox } from "../illustrations/gifts";
import { Rays } from "../illustrations/scenes";
import { useGetWeeklyStats } from "../queries";
import { RulesButton } from "../widgets/rulesSheet";
import { Detail } from "./DrawRow";
import { formatWeeklyParticipation, formatWeeklyPrizePool } from "./weeklyFigures";

interface LuckyDrawSectionProps {
  /** The large version. The path can't tell the tabs apart, because home and play are mounted together. */
  expanded?: boolean;
  className?: string;
}

/** The card with this week's figures: tall and with two buttons on the play tab, compact elsewhere. */
export function LuckyDrawSection({ expanded: isTall = false, className }: LuckyDrawSectionProps) {
  const { t } = useTranslation("luckyDraw.section");
  const router = useRouter();
  const { data: stats } = useGetWeeklyStats();
  const create = () => router.push("/luckydraw/create");
  const showMyDraws = () => router.push("/play/my-draws");

  return (
    <View className={cn("gap-3", className)}>
      <SectionTitle>{t("title")}</SectionTitle>
      <View className="flex-row overflow-hidden rounded-2xl bg-white">
        <Gradient
          colors={PLAY_GRADIENT}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 1 }}
          className="w-[28%] max-w-[100px] items-center justify-center"
        >
          <View className="absolute inset-0">
            <Rays />
          </View>
          <GiftBox size={72} />
        </Gradient>
        {!isTall && (
          <Pressable
            role="button"
            aria-label={t("viewYourLuckyDraw")}
            onPress={showMyDraws}
            className="absolute inset-0"
          />
        )}
        <View pointerEvents="box-none" className="flex-1 gap-2 px-4 pb-4 pt-2">
          <View pointerEvents="box-none" className="flex-row items-center">
            <View pointerEvents="none" className="shrink">
              <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
                {t("cardTitle")}
              </ThemedText>
            </View>
            <RulesButton />
            {!isTall && (
              <Button size="xsm" onPress={create} className="ml-auto bg-neutral-900 px-3">
                <Text className="text-sm">{t("createButton")}</Text>
              </Button>
            )}
          </View>
          <Figure
            label={t("weeklyPrizePools")}
            value={formatWeeklyPrizePool(stats?.totalPrizePoolUsd)}
            type={isTall ? "Heading/MD/Semi-bold" : "Heading/SM/Semi-bold"}
          />
          <Figure
            label={t("weeklyParticipation")}
            value={formatWeeklyParticipation(stats?.totalParticipation)}
            type="Heading/XSM/Semi-bold"
          />
          {isTall && (
            <View className="gap-2 pt-2">
              <Button size="sm" onPress={create} className="bg-neutral-900 px-2">
                <Text className="text-sm">{t("createLuckyDraw")}</Text>
              </Button>
              <Button size="sm" variant="outline" onPress={showMyDraws} className="px-2">
                <Text className="text-sm">{t("viewYourLuckyDraw")}</Text>
              </Button>
            </View>
          )}
        </View>
      </View>
    </View>
  );
}

const Figure = ({ label, value, type }: { label: string; value: string; type: ThemedTextType }) => (
  <View pointerEvents="none">
    <Detail>{label}</Detail>
    <ThemedText type={type} className="text-neutral-900">
      {value}
    </ThemedText>
  </View>
);
