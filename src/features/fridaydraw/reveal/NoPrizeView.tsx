import { useRouter } from "expo-router";
import { View } from "react-native";
import { EmptyGift } from "@/features/luckydraw/illustrations/gifts";
import { SectionTitle } from "@/features/luckydraw/widgets/CollapsibleSection";
import { Hero } from "@/features/luckydraw/widgets/Hero";
import { NoteCard } from "@/features/luckydraw/widgets/HowItWorks";
import { BoostCard, FollowCard } from "@/features/luckydraw/widgets/promotions";
import { WinnersCarousel } from "@/features/luckydraw/widgets/WinnersCarousel";
import type { WinnerItem } from "@/features/luckydraw/winners";
import { useTranslation } from "@/i18n/i18n";
import { RewardStars } from "@/ui/icons/rewardStars";
import { Tickets } from "@/ui/icons/tickets";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";

interface NoPrizeViewProps {
  /** Null leaves the section out. */
  winners: { data: WinnerItem[]; isLoading: boolean } | null;
  /** What happens to the user's entries. */
  note: string | null;
}

export function NoPrizeView({ winners, note }: NoPrizeViewProps) {
  const { t } = useTranslation("fridayDraw");
  const router = useRouter();
  return (
    <SafeArea
      className="bg-background"
      header={<NavigationHeader onPress={() => router.dismissTo("/home")} />}
    >
      <View className="gap-6 px-4 pb-6">
        <Hero illustration={<EmptyGift />} title={t("noPrize.title")} />
        <View className="gap-3">
          <FollowCard text={t("noPrize.followCta")} />
          <BoostCard />
        </View>
        {winners && (
          <View className="gap-3">
            <SectionTitle icon={RewardStars} title={t("noPrize.winnersTitle")} />
            <WinnersCarousel
              {...winners}
              loadingMessage={t("ended.loadingWinners")}
              emptyMessage={t("noPrize.noWinnersYet")}
            />
          </View>
        )}
        <View className="gap-2">
          <SectionTitle title={t("noPrize.howItWorks")} />
          {note !== null && <NoteCard icon={Tickets} text={note} />}
          <NoteCard icon={RewardStars} text={t("noPrize.stayTuned")} />
        </View>
      </View>
    </SafeArea>
  );
}
