import { useQueryClient } from "@tanstack/react-query";
import { router } from "expo-router";
import { View } from "react-native";
import { handleOpenInBrowser } from "@/core/browser";
import { formatCustom } from "@/i18n/dates";
import { useTranslation } from "@/i18n/i18n";
import { AlertDescription } from "@/ui/Alert";
import { Badge } from "@/ui/Badge";
import { Button } from "@/ui/Button";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { CreditCardVisa } from "@/ui/icons/creditCardVisa";
import { IcBell } from "@/ui/icons/icBell";
import { IcExternalLink } from "@/ui/icons/icExternalLink";
import { IcGift } from "@/ui/icons/icGift";
import { IcInfo } from "@/ui/icons/icInfo";
import { IcWallet } from "@/ui/icons/icWallet";
import { RewardStars } from "@/ui/icons/rewardStars";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import type { CardApplication } from "../applicationRecord/model";
import { getCompletionLink } from "../applicationRecord/progress";
import { cardApplicationKeys } from "../applicationRecord/queries";
import { Alert } from "../widgets/Alert";
import { MainButton } from "../widgets/MainButton";
import { agreementsRouteOf, type Notice } from "./noticeRules";

const tones = {
  info: { ground: "bg-info-100", text: "text-info-700" },
  warning: { ground: "bg-warning-100", text: "text-warning-700" },
  success: { ground: "bg-success-100", text: "text-success-700" },
  error: { ground: "bg-error-100", text: "text-error-700" },
  neutral: { ground: "bg-neutral-200", text: "text-neutral-700" },
};

const whileWaiting = [
  [IcBell, "pendingSection.notifyMessage"],
  [RewardStars, "pendingSection.pointsMessage"],
  [CreditCardVisa, "pendingSection.agreeTerms"],
  [IcWallet, "pendingSection.topUpMessage"],
] as const;

const notices = {
  pending: { tone: "info", section: "pending", rows: whileWaiting },
  locked: {
    tone: "info",
    section: "pending",
    rows: [[IcInfo, "lockedSection.description"], ...whileWaiting],
  },
  manualReview: {
    tone: "warning",
    section: "pending",
    rows: [[IcInfo, "manualReviewSection.description"], ...whileWaiting],
  },
  needsInformation: {
    tone: "warning",
    section: "verification",
    rows: [[IcInfo, "verificationSection.tapVerificationLink"]],
  },
  approved: {
    tone: "success",
    section: "approved",
    rows: [
      [IcGift, "approvedSection.agreeTerms"],
      [IcGift, "approvedSection.topUpMessage"],
    ],
  },
  denied: { tone: "error", section: "denied", rows: [[IcInfo, "deniedSection.nextStepsInfo"]] },
  canceled: {
    tone: "neutral",
    section: "canceled",
    rows: [[IcInfo, "canceledSection.nextStepsInfo"]],
  },
} as const;

interface NoticeProps {
  notice: Notice;
  application: CardApplication;
}

/** Where a submitted application stands, and what comes next. */
export function ApplicationNotice({ notice, application }: NoticeProps) {
  const { t } = useTranslation("cardApplication.spendNoCard");
  const { tone, section, rows } = notices[notice];
  const dateLabel = t(`${section === "verification" ? section : "pending"}Section.submissionDate`);
  return (
    <View className="gap-6">
      <View className="items-start gap-2">
        <Badge className={`px-3 ${tones[tone].ground}`}>
          <ThemedText type="Body/XSM/Semi-bold" className={tones[tone].text}>
            {t(`status.${notice}`)}
          </ThemedText>
        </Badge>
        <ThemedText role="heading" type="Heading/SM/Semi-bold">
          {t(`${section}Section.title`)}
        </ThemedText>
        {notice !== "approved" && (
          <ThemedText type="Body/SM/Regular" className="text-neutral-600">
            {`${dateLabel} ${formatCustom(application.createdAt ?? "", "dd/MM/yyyy")}`}
          </ThemedText>
        )}
      </View>

      {notice === "denied" && <DenialReason application={application} />}

      <View className="gap-2">
        <ThemedText role="heading" type="Heading/XSM/Semi-bold">
          {t("nextSteps")}
        </ThemedText>
        {rows.map(([icon, text]) => (
          <Alert key={text} icon={icon}>
            <AlertDescription>{t(text)}</AlertDescription>
          </Alert>
        ))}
      </View>

      <NoticeButton notice={notice} application={application} />
    </View>
  );
}

function DenialReason({ application }: { application: CardApplication }) {
  const { t } = useTranslation("cardApplication.spendNoCard");
  const { applicationReason } = application;
  const reason = typeof applicationReason === "string" && applicationReason.trim();
  const link = getCompletionLink(application);
  if (!reason) return null;
  return (
    <View className="gap-2">
      <ThemedText role="heading" type="Heading/XSM/Semi-bold">
        {t("deniedSection.reasonTitle")}
      </ThemedText>
      <Pressable
        role="link"
        onPress={() => link && void handleOpenInBrowser(link)}
        className="flex-row items-center gap-2 rounded-2xl bg-neutral-100 p-4 active:opacity-70"
      >
        <ThemedText type="Body/SM/Regular" className="flex-1 leading-5">
          {reason}
        </ThemedText>
        <ChevronRight className="size-4 text-neutral-600" />
      </Pressable>
    </View>
  );
}

function NoticeButton({ notice, application }: NoticeProps) {
  const { t } = useTranslation("cardApplication.spendNoCard.buttons");
  const client = useQueryClient();

  async function handleVerify() {
    const link = getCompletionLink(application);
    if (!link) return;
    await handleOpenInBrowser(link);
    await client.invalidateQueries({ queryKey: cardApplicationKeys.user() });
  }

  switch (notice) {
    case "needsInformation":
      return (
        <Button size="lg" className="bg-neutral-900" onPress={() => void handleVerify()}>
          <IcExternalLink className="size-5" />
          <Text>{t("verificationLink")}</Text>
        </Button>
      );
    case "approved":
      return (
        <MainButton
          label={t("activateCard")}
          onPress={() => router.push(agreementsRouteOf(application))}
        />
      );
    case "denied":
    case "canceled":
      return <MainButton disabled label={t("applyAgainComingSoon")} />;
    default:
      return null;
  }
}
