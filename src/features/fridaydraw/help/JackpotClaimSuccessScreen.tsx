import { useRouter } from "expo-router";
import { View } from "react-native";
import { useHapticOnMount } from "@/core/haptics";
import { useScreenSize } from "@/device/screenSize";
import { OpenGift } from "@/features/luckydraw/illustrations/gifts";
import { Caption, Hero } from "@/features/luckydraw/widgets/Hero";
import { useTranslation } from "@/i18n/i18n";
import { Confetti } from "@/ui/Confetti";
import { LoaderButton } from "@/ui/LoaderButton";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { NotchedCardBackground } from "@/ui/NotchedCardBackground";
import { SafeArea } from "@/ui/SafeArea";
import { SocialShareCompact } from "@/ui/SocialShareCompact";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useBusyAction } from "@/ui/useBusyAction";
import { useReplaceScreen } from "@/ui/useReplaceScreen";
import { useRouteParams } from "@/ui/useRouteParams";
import { useJoinWithCaptcha } from "../actions/useJoinWithCaptcha";
import { hasJoinedCampaign } from "../campaign";
import { inviteLinkOf } from "../invite/inviteLinks";
import { useParticipation } from "../queries";

type Params = { inviteCode?: string; campaignId?: string; awardedEntries?: string };

/** Thanks the user for a help, and invites them into the same campaign. */
export function JackpotClaimSuccessScreen() {
  const { t } = useTranslation("fridayDraw.helpSuccess");
  const router = useRouter();
  const { inviteCode = "", campaignId = "", awardedEntries } = useRouteParams<Params>();
  const count = Number.isFinite(Number(awardedEntries)) ? Number(awardedEntries) : 0;
  const hasJoined = hasJoinedCampaign(useParticipation(campaignId).data);
  const join = useJoinWithCaptcha();
  const replaceScreen = useReplaceScreen();
  const card = { width: Math.min(343, useScreenSize().width - 32), height: 340 };
  useHapticOnMount("success");

  const [isJoining, goToDraw] = useBusyAction(async () => {
    if (!campaignId) return replaceScreen("/fridaydraw");
    if (hasJoined || (await join(campaignId))) {
      replaceScreen({ pathname: "/fridaydraw", params: { campaignId } });
    }
  });

  return (
    <SafeArea
      className="bg-primary-100"
      header={<NavigationHeader onPress={() => router.dismissTo("/home")} />}
      backgroundUnderlay={<Confetti />}
    >
      <View className="gap-6 self-center pb-6" style={{ width: card.width }}>
        <View style={card}>
          <NotchedCardBackground {...card} notchYRatio={0.5} />
          <View className="flex-1 justify-center px-6">
            <Hero illustration={<OpenGift size={88} />} title={t("helpConfirmed")} />
          </View>
          <View className="flex-1 items-center justify-center gap-1 px-6 pb-2">
            <ThemedText
              type="Heading/LG/Semi-bold"
              maxFontSizeMultiplier={1.2}
              className="text-neutral-900"
            >
              {t("entriesDisplay", { count })}
            </ThemedText>
            <ThemedText type="Body/SM/Semi-bold" className="pb-2 text-neutral-900">
              {t("fromDraw")}
            </ThemedText>
            <Caption>{t("thankYou")}</Caption>
          </View>
        </View>
        <LoaderButton
          size="lg"
          className="bg-neutral-900 px-4"
          loading={isJoining}
          onPress={goToDraw}
        >
          <Text>{t("goToJoinDraw")}</Text>
        </LoaderButton>
        <SocialShareCompact
          customUrl={inviteLinkOf(inviteCode)}
          customMessage={t("shareMessage", { count })}
        />
      </View>
    </SafeArea>
  );
}
