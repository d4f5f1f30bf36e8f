import { router } from "expo-router";
import { View } from "react-native";
import { EmptyGift } from "@/features/luckydraw/illustrations/gifts";
import { Hero } from "@/features/luckydraw/widgets/Hero";
import { BoostCard, FollowCard } from "@/features/luckydraw/widgets/promotions";
import { useTranslation } from "@/i18n/i18n";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { useRouteParams } from "@/ui/useRouteParams";
import { ExclusiveDaverizuzWinnersList } from "../WinnersList";

const handleBackToHome = () => router.dismissTo("/home");

export const ExclusiveDrawNoPrizeScreen = () => <ExclusiveDaverizuzNoPrizePage />;

export function ExclusiveDaverizuzNoPrizePage() {
  const { t } = useTranslation("ambassador.exclusiveDraw.noPrize");
  const { campaignId } = useRouteParams<{ campaignId?: string }>();
  const header = <NavigationHeader onPress={handleBackToHome} />;
  const content = (
    <>
      <Hero illustration={<EmptyGift />} title={t("title")} />
      <View className="gap-3">
        <FollowCard text={t("followCta")} />
        <BoostCard />
      </View>
    </>
  );
  if (!campaignId) {
    return (
      <SafeArea className="bg-background" header={header}>
        <View className="gap-6 px-4 pb-6">{content}</View>
      </SafeArea>
    );
  }
  return (
    <SafeArea
      className="bg-background"
      scrollable={false}
      edges={["top", "left", "right"]}
      header={header}
    >
      <ExclusiveDaverizuzWinnersList campaignId={campaignId} header={content} />
    </SafeArea>
  );
}
