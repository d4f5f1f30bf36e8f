import { router } from "expo-router";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { useLateWelcome } from "@/shell/signIn/useLateWelcome";
import { SectionTitle } from "@/ui/TabHeader";
import { ExclusiveDaverizuzSection } from "./draws/ExclusiveDaverizuzSection";
import { FridayDrawSection } from "./draws/FridayDrawSection";
import { ADCard } from "./promotions/ADCard";
import { PromotionCarousel } from "./promotions/PromotionCarousel";
import { StatusCarouselBanner } from "./status/StatusCarouselBanner";

/** The lower part of the home screen. */
export function Offers() {
  const { t } = useTranslation("home");
  // This is here because it, too, must not hold up the balances.
  useLateWelcome();
  return (
    <>
      <StatusCarouselBanner />
      <PromotionCarousel />
      <ExclusiveDaverizuzSection />
      <FridayDrawSection />
      <View className="gap-3">
        <SectionTitle className="px-4">{t("earnMoreTitle")}</SectionTitle>
        <View className="px-4">
          <ADCard onPress={() => router.push("/earn")} />
        </View>
      </View>
    </>
  );
}
