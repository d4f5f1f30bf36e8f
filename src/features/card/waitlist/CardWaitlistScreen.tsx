import { useAtomValue } from "jotai";
import { View } from "react-native";
import { analyticsService } from "@/core/analytics/analyticsService";
import { userCredentialAtom } from "@/core/session/session";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import { useAdvance } from "@/ui/useAdvance";
import { MainButton } from "../widgets/MainButton";
import { ScrollableHeader } from "../widgets/ScrollableHeader";
import { useCountriesAndNationalities, useUpdateWishList } from "./queries";
import { ResidenceFields, useResidence } from "./ResidenceFields";

export function CardWaitlistScreen() {
  const { t } = useTranslation("cardWaitlist");
  const userId = useAtomValue(userCredentialAtom)?.userId;
  const residence = useResidence();
  const areListsLoaded = useCountriesAndNationalities().data !== undefined;
  const { mutate, isPending } = useUpdateWishList();
  const advance = useAdvance();
  const { country, nationality } = residence;

  function handleSubmit() {
    if (!country || !nationality) return;
    const entry = { country: country.value, nationality: nationality.value };
    mutate(entry, {
      onSuccess() {
        void analyticsService.logCustomEvent("card_waitlist_join", {
          result: "success",
          ...entry,
          user_id: userId,
        });
        advance("/(app)/(tabs)/spend");
      },
    });
  }

  return (
    <ScrollableHeader title={t("title")} className="bg-background">
      <View className="gap-6 px-4 pb-6">
        <ThemedText className="leading-6 text-neutral-600">{t("description")}</ThemedText>
        <ResidenceFields {...residence} />
        <MainButton
          label={t(isPending ? "submittingButton" : "submitButton")}
          disabled={!country || !nationality || isPending || !areListsLoaded}
          onPress={handleSubmit}
        />
      </View>
    </ScrollableHeader>
  );
}
