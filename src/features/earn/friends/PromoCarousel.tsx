import { router } from "expo-router";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { ParallaxCarousel } from "@/ui/carousel/ParallaxCarousel";
import { Gradient, PLAY_GRADIENT } from "@/ui/Gradient";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { InviteArt } from "../illustrations/people";
import { GiftArt } from "../illustrations/prizes";

const slides = [LuckyDrawSlide, InviteSlide];

/** It reaches past the list's side padding, so that the next slide shows at the screen's edge. */
export function PromoCarousel() {
  return (
    <ParallaxCarousel
      data={slides}
      renderItem={({ item: Slide }) => (
        <View className="mx-4 flex-1 overflow-hidden rounded-2xl">
          <Slide />
        </View>
      )}
      height={134}
      loop={false}
      showPagination
      className="-mx-4"
      paginationClassName="justify-center pb-0"
    />
  );
}

function LuckyDrawSlide() {
  const { t } = useTranslation("friends");
  return (
    <Pressable role="button" onPress={() => router.push("/luckydraw/create")} className="flex-1">
      <Gradient colors={PLAY_GRADIENT} className="flex-1 flex-row items-center gap-2 pl-6 pr-4">
        <ThemedText type="Heading/MD/Semi-bold" className="flex-1 text-white">
          {t("luckyDraw")}
        </ThemedText>
        <GiftArt width={112} height={112} />
      </Gradient>
    </Pressable>
  );
}

function InviteSlide() {
  return (
    <View className="flex-1 bg-primary-100">
      <InviteArt width="100%" height="100%" />
    </View>
  );
}
