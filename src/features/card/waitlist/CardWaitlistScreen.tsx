import { useAtomValue } from "jotai";
import { View } from "react-native";
import { analyticsService } from "@/core/analytics/analyticsService";
import { logger } from "@/core/logger";
import { userCredentialAtom } from "@/core/session/session";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import { toast } from "@/ui/toast/toast";
import { useAdvance } from "@/ui/useAdvance";
import { MainButton } from "../widgets/MainButton";
import { ScrollableHeader } from "../widgets/ScrollableHeader";
import { useCountriesAndNationalities, useUpdateWishList } from "./queries";
import { ResidenceFields, useResidence } from "./ResidenceFields";

const log = logger.child({ screen: "CardWaitlistScreen" });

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
        toast.success(t("toast.joinSuccessTitle"), t("toast.joinSuccessSubtitle"));
        advance("/(app)/(tabs)/spend");
      },
      onError(error) {
        log.error("Failed to join waitlist", error);
        toast.error(t("toast.joinErrorTitle"), t("toast.joinErrorSubtitle"));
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
