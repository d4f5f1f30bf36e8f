import { View } from "react-native";
import { medalOf } from "@/features/fridaydraw/widgets/medals";
import { useTranslation } from "@/i18n/i18n";
import { CloseButton } from "@/ui/CloseButton";
import { IcCardPlain } from "@/ui/icons/icCardPlain";
import { IcFlag } from "@/ui/icons/icFlag";
import { IcLogout } from "@/ui/icons/icLogout";
import { useGlobalModal, type SheetContentProps } from "@/ui/modal/modalStack";
import { ThemedText } from "@/ui/ThemedText";
import { BulletItem, BulletList, Explainer, Paragraph, Strong } from "../widgets/explainers";
import { Trophy } from "../widgets/illustrations";

const options = {
  initialSnapIndex: 0,
  enablePanDownToClose: true,
  hideCloseButton: true,
  showHandle: false,
};

const steps = [
  ["step1", IcFlag],
  ["step2", IcLogout],
  ["step3", IcCardPlain],
] as const;

function ReferralLeaderboardInfoSheet({ onDismiss }: SheetContentProps) {
  const { t } = useTranslation("referralLeaderboard");
  return (
    <View className="gap-3 pb-4">
      <View className="flex-row items-center gap-3 pb-1">
        <ThemedText role="heading" type="Heading/SM/Semi-bold" className="flex-1 text-neutral-900">
          {t("info.title")}
        </ThemedText>
        <CloseButton onPress={onDismiss} />
      </View>
      {steps.map(([step, Icon], index) => (
        <View key={step} className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-4">
          <View className="size-6 items-center justify-center rounded-full bg-neutral-900">
            <ThemedText type="Body/XSM/Semi-bold" className="text-white">
              {index + 1}
            </ThemedText>
          </View>
          <View className="flex-1">
            <Strong>{t(`info.${step}.title`)}</Strong>
            <Paragraph>{t(`info.${step}.description`)}</Paragraph>
          </View>
          <Icon className="size-6 text-primary-500" />
        </View>
      ))}
      <ThemedText role="heading" type="Heading/XSM/Semi-bold" className="pt-3 text-neutral-900">
        {t("terms.title")}
      </ThemedText>
      <BulletList texts={[t("terms.ranking"), t("terms.qualifications"), t("terms.eventPeriod")]} />
    </View>
  );
}

export function useShowReferralLeaderboardInfo() {
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({
      component: ReferralLeaderboardInfoSheet,
      options: { ...options, snapPoints: ["84%"], enableDynamicSizing: false, scrollable: false },
    });
}

const places = ["first", "second", "third", "fourth", "fifth", "sixthToTenth"] as const;

function ReferralLeaderboardPrizeSheet({ onDismiss }: SheetContentProps) {
  const { t } = useTranslation("referralLeaderboard");
  return (
    <View>
      <Explainer illustration={<Trophy />} title={t("prizes.title")}>
        <View className="gap-2">
          {places.map((place, index) => (
            <BulletItem key={place}>
              {index < 3 && `${medalOf(index + 1)} `}
              {t(`prizes.${place}`)}: <Strong>{t(`prizeAmounts.${place}`)}</Strong>
            </BulletItem>
          ))}
        </View>
      </Explainer>
      <CloseButton onPress={onDismiss} className="absolute right-0 top-0" />
    </View>
  );
}

export function useShowReferralLeaderboardPrizes() {
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({
      component: ReferralLeaderboardPrizeSheet,
      options: { ...options, snapPoints: ["54%"], enableDynamicSizing: true },
    });
}
