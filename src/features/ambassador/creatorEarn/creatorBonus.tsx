import { View } from "react-native";
import { cn } from "@/core/classNames";
import { formatCardBalance } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { gapBetween } from "@/i18n/joinTexts";
import { Badge } from "@/ui/Badge";
import { IcInfo } from "@/ui/icons/icInfo";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { useMyCreatorBonus } from "../queries";
import { getCreatorBonusState } from "../rewardRules";
import { BulletItem, Explainer, explainerOptions, Strong } from "../widgets/explainers";
import { CreatorPair } from "../widgets/illustrations";

const unknown = "--";

function useBonus() {
  const { data } = useMyCreatorBonus();
  if (data === undefined) {
    const terms = { amount: unknown, count: unknown, days: unknown };
    return { earned: unknown, qualifiedCount: unknown, terms };
  }
  const bonus = getCreatorBonusState(data);
  return {
    earned: formatCardBalance(bonus.totalEarnedUsdCents),
    qualifiedCount: bonus.qualifiedCount,
    terms: {
      amount: formatCardBalance(bonus.rewardUsdCents),
      count: bonus.requiredActivations,
      days: bonus.windowDays,
    },
  };
}

export function CreatorBonusInfoContent() {
  const { t } = useTranslation("ambassador.creatorBonus.infoSheet");
  const { terms } = useBonus();
  return (
    <Explainer illustration={<CreatorPair />} title={t("title")}>
      {(["qualification", "noPooling", "cap"] as const).map((rule) => (
        <BulletItem key={rule}>
          <Strong>{t(`${rule}Label`)}</Strong>
          {gapBetween(t(`${rule}Label`), t(rule, terms))}
          {t(rule, terms)}
        </BulletItem>
      ))}
    </Explainer>
  );
}

export function useShowCreatorBonusInfo() {
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({ component: CreatorBonusInfoContent, options: explainerOptions });
}

export function CreatorBonusCard({ className }: { className?: string }) {
  const { t } = useTranslation("ambassador.creatorBonus");
  const { earned, qualifiedCount, terms } = useBonus();
  return (
    <View className={cn("gap-2 rounded-2xl bg-white p-4", className)}>
      <Pressable
        role="button"
        hitSlop={{ top: 14, bottom: 14, left: 8, right: 8 }}
        onPress={useShowCreatorBonusInfo()}
        className="flex-row items-center gap-1 self-start active:opacity-60"
      >
        <ThemedText type="Body/SM/Regular" className="shrink text-neutral-700">
          {t("label")}
        </ThemedText>
        <IcInfo className="size-4 text-neutral-600" />
      </Pressable>
      <View className="flex-row flex-wrap items-center justify-between gap-2">
        <ThemedText type="Heading/SM/Semi-bold" className="text-neutral-900">
          {earned}
        </ThemedText>
        <Badge className="bg-info-100 px-3">
          <ThemedText type="Body/XSM/Semi-bold" className="text-info-700">
            {t("qualifiedCount", { count: qualifiedCount })}
          </ThemedText>
        </Badge>
      </View>
      <ThemedText type="Body/XSM/Regular" className="leading-4 text-neutral-700">
        {t("overviewDesc", terms)}
      </ThemedText>
    </View>
  );
}
