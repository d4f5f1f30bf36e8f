import { View } from "react-native";
import { Caption, Hero } from "@/features/luckydraw/widgets/Hero";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { SuccessTick } from "@/ui/SuccessTick";
import { Text } from "@/ui/Text";
import { sheetOfHeight } from "../widgets/sheetOptions";

export function SuccessContent({ entriesEarned }: { entriesEarned: number }) {
  const { t } = useTranslation("fridayDraw.checkin");
  const { hideTopModal } = useGlobalModal();
  return (
    <View className="py-4">
      <Hero illustration={<SuccessTick />} title={t("successTitle")}>
        <Caption>{t("successMessage", { entries: entriesEarned })}</Caption>
      </Hero>
      <SheetFooter>
        <Button size="lg" className="bg-neutral-900" onPress={hideTopModal}>
          <Text>{t("back")}</Text>
        </Button>
      </SheetFooter>
    </View>
  );
}

export function useShowCheckinSuccess() {
  const { showBottomSheet } = useGlobalModal();
  return (entriesEarned: number) =>
    void showBottomSheet({
      title: " ",
      component: SuccessContent,
      props: { entriesEarned },
      options: sheetOfHeight("50%"),
    });
}
