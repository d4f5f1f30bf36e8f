import { useState, type ReactNode } from "react";
import { View } from "react-native";
import { copyToClipboard } from "@/core/clipboard";
import { useScreenSize } from "@/device/screenSize";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { Gradient } from "@/ui/Gradient";
import { ChevronLeft } from "@/ui/icons/chevronLeft";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { toast } from "@/ui/toast/toast";
import { Trophy } from "../widgets/illustrations";
import { CountdownText, MetricText } from "./CountdownText";
import { log } from "./log";
import {
  getReferralLeaderboardHeroLayout,
  hasContestEnded,
  MINIMUM_ACTIVATIONS,
  PRIZE_POOL_TEXT,
  REFERRAL_LEADERBOARD_LAYOUT,
} from "./rules";
import { useShowReferralLeaderboardInfo } from "./sheets";
import { TextLink } from "./TextLink";

interface JoinProps {
  onStartNow: () => void;
  startDisabled: boolean;
  inviteLink: string | null;
}

interface HeroCardProps extends JoinProps {
  onBack: () => void;
}

export function HeroCard({ onBack, ...join }: HeroCardProps) {
  const { t } = useTranslation();
  const [isEnded, setEnded] = useState(() => hasContestEnded());
  const layout = getReferralLeaderboardHeroLayout({ screenWidth: useScreenSize().width });
  const { verticalScale } = layout;
  return (
    <View className="items-center">
      <Gradient
        colors={["#FF7A1A", "#FFBE0B"]}
        className="-mb-3 rounded-t-2xl"
        style={{ width: layout.orangeBarWidth, height: layout.orangeBarHeight }}
      />
      <View
        className="self-stretch rounded-2xl bg-neutral-800 pb-4"
        // A minimum and not a fixed height, because texts don't shrink with the screen.
        style={{ minHeight: isEnded ? 217 * verticalScale : layout.heroHeight }}
      >
        <View className="h-12 items-center justify-center">
          <ThemedText
            role="heading"
            type="Heading/SM/Semi-bold"
            numberOfLines={1}
            style={{ width: layout.titleWidth }}
            className="text-center text-white"
          >
            {t("referralLeaderboard.title")}
          </ThemedText>
          <Pressable
            role="button"
            aria-label={t("common.back")}
            onPress={() => onBack()}
            className="absolute left-0 size-12 items-center justify-center rounded-full active:opacity-60"
          >
            <ChevronLeft className="size-5 text-white" />
          </Pressable>
        </View>
        {isEnded ? (
          <EndedContent pictureSize={75 * verticalScale} />
        ) : (
          <LiveContent {...join} onEnd={() => setEnded(true)} />
        )}
      </View>
    </View>
  );
}

const Note = ({ children }: { children: ReactNode }) => (
  <ThemedText type="Body/XSM/Regular" className="text-center leading-4 text-neutral-300">
    {children}
  </ThemedText>
);

function EndedContent({ pictureSize }: { pictureSize: number }) {
  const { t } = useTranslation("referralLeaderboard");
  return (
    <View className="grow items-center justify-center gap-2 px-4">
      <Trophy size={pictureSize} />
      <ThemedText type="Heading/XSM/Semi-bold" className="text-center text-white">
        {t("endedHeroTitle")}
      </ThemedText>
      <Note>{t("endedHeroSubtitle")}</Note>
    </View>
  );
}

function LiveContent({
  onStartNow,
  startDisabled,
  inviteLink,
  onEnd,
}: JoinProps & { onEnd: () => void }) {
  const { t } = useTranslation("referralLeaderboard");
  const showInfo = useShowReferralLeaderboardInfo();
  return (
    <View className="gap-4 px-4">
      <View
        className="items-center"
        style={{ gap: REFERRAL_LEADERBOARD_LAYOUT.heroDescriptionGap }}
      >
        <Note>{t("totalPrizePool")}</Note>
        <ThemedText type="Display/MD/Semi-bold" className="text-warning-500">
          {PRIZE_POOL_TEXT}
        </ThemedText>
        <Note>{t("heroDescription")}</Note>
        <TextLink label={t("howToJoin")} onPress={showInfo} textClassName="text-white" />
      </View>
      {inviteLink ? (
        <InviteLinkField link={inviteLink} />
      ) : (
        <Button className="rounded-full" disabled={startDisabled} onPress={() => onStartNow()}>
          <Text>{t("startCta")}</Text>
        </Button>
      )}
      <View className="flex-row">
        <View className="flex-1 items-center gap-1">
          <Note>{t("revealsIn")}</Note>
          <CountdownText onEnd={onEnd} />
        </View>
        <View className="flex-1 items-center gap-1 border-l border-neutral-700">
          <Note>{t("minActivations")}</Note>
          <MetricText value={MINIMUM_ACTIVATIONS} />
        </View>
      </View>
    </View>
  );
}

function InviteLinkField({ link }: { link: string }) {
  const { t } = useTranslation();
  async function copy() {
    try {
      await copyToClipboard(link);
      toast.info(t("common.copied"), undefined, "bottom");
    } catch (error) {
      log.warn("Failed to copy referral leaderboard invite link", error);
    }
  }
  return (
    <View className="h-12 flex-row items-center gap-2 rounded-full bg-white pl-4 pr-1">
      <ThemedText type="Body/SM/Regular" numberOfLines={1} className="flex-1 text-neutral-900">
        {link}
      </ThemedText>
      <Button size="sm" className="rounded-full px-4" onPress={() => void copy()}>
        <Text className="text-sm">{t("referralLeaderboard.copy")}</Text>
      </Button>
    </View>
  );
}
