import { router } from "expo-router";
import { View } from "react-native";
import { Circle, Path } from "react-native-svg";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { EmptyState } from "@/ui/EmptyState";
import { Alert } from "@/ui/icons/alert";
import { icon } from "@/ui/icons/icon";
import { IcWallet } from "@/ui/icons/icWallet";
import { RewardStars } from "@/ui/icons/rewardStars";
import { ThemedText } from "@/ui/ThemedText";
import type { CardApplication } from "../application/model";
import { useCardApplicationResumeStep, useCardApplicationState } from "../application/queries";
import { Card } from "../widgets/Card";
import { MainButton } from "../widgets/MainButton";
import { ApplicationNotice } from "./ApplicationNotice";
import { noticeOf, resumeRouteOf } from "./noticeRules";

const log = logger.child({ component: "SpendNoCard" });

const Globe = icon(
  "globe",
  <>
    <Circle cx={12} cy={12} r={9} />
    <Path d="M3 12h18M12 3c-5 5-5 13 0 18M12 3c5 5 5 13 0 18" />
  </>,
);

const features = [
  [Globe, "borderlessSpend"],
  [RewardStars, "earnWhileSpend"],
  [IcWallet, "walletReady"],
] as const;

/** `isCardUnknown`: the card could not be read, so the user may well have one and is offered nothing. */
export function SpendNoCard({ isCardUnknown }: { isCardUnknown: boolean }) {
  const { t } = useTranslation("cardApplication.spendNoCard");
  const { application, isApproved, status, error } = useCardApplicationState();
  log.info("resumeStepData", useCardApplicationResumeStep());
  log.debug("status", status);

  const notice = error || isCardUnknown ? "error" : noticeOf(application);
  return (
    <View className="gap-6 px-4 pt-2">
      <Card status={isApproved && !isCardUnknown ? "notActivated" : undefined} />
      {notice === "error" && (
        <EmptyState
          icon={Alert}
          title={t("errorSection.title")}
          message={t("errorSection.description")}
          className="py-4"
        />
      )}
      {notice === "offer" && <Offer application={application} />}
      {notice && notice !== "error" && notice !== "offer" && application && (
        <ApplicationNotice notice={notice} application={application} />
      )}
    </View>
  );
}

function Offer({ application }: { application: CardApplication | undefined }) {
  const { t } = useTranslation("cardApplication.spendNoCard");
  return (
    <View className="gap-8 pt-2">
      <View className="flex-row gap-3">
        {features.map(([Icon, text]) => (
          <View key={text} className="flex-1 items-center gap-3">
            <View className="size-14 items-center justify-center rounded-full bg-primary-100">
              <Icon className="size-7 text-primary-700" />
            </View>
            <ThemedText
              type="Body/XSM/Semi-bold"
              className="text-center leading-4 text-neutral-700"
            >
              {t(`features.${text}`)}
            </ThemedText>
          </View>
        ))}
      </View>
      <MainButton
        label={t(application?.applicationStatus ? "buttons.continueOrder" : "buttons.orderCard")}
        onPress={() => router.push(resumeRouteOf(application))}
      />
    </View>
  );
}
