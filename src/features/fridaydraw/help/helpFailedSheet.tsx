import { router, useNavigation } from "expo-router";
import { View } from "react-native";
import { sleep } from "@/core/async";
import { GiftBox } from "@/features/luckydraw/illustrations/gifts";
import { Caption, Hero } from "@/features/luckydraw/widgets/Hero";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { LoaderButton } from "@/ui/LoaderButton";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { Text } from "@/ui/Text";
import { toast } from "@/ui/toast/toast";
import { useBusyAction } from "@/ui/useBusyAction";
import { useJoinWithCaptcha } from "../actions/useJoinWithCaptcha";
import { sheetOfHeight } from "../widgets/sheetOptions";

const SHEET_CLOSING_MS = 400;

interface HelpFailedProps {
  campaignId: string;
  topPrizeAmount: string;
}

interface ContentProps extends HelpFailedProps {
  openDraw: () => void;
  onDismiss: () => void;
}

/** The sheet runs the join itself: a flag that it got as a prop would keep its first value. */
export function HelpFailedContent({
  campaignId,
  topPrizeAmount,
  openDraw,
  onDismiss,
}: ContentProps) {
  const { t } = useTranslation("fridayDraw.helpReveal");
  const join = useJoinWithCaptcha();
  const [isSubmitting, onJoinDirectly] = useBusyAction(async () => {
    if (!(await join(campaignId))) return;
    toast.success(t("joinSuccessTitle"), t("joinSuccessMessage"));
    onDismiss();
    await sleep(SHEET_CLOSING_MS);
    openDraw();
  });

  return (
    <View>
      <Hero illustration={<GiftBox size={96} />} title={t("failSheetTitle")}>
        <Caption>{t("failSheetSubtitle", { amount: topPrizeAmount })}</Caption>
      </Hero>
      <SheetFooter>
        <LoaderButton className="bg-neutral-900" loading={isSubmitting} onPress={onJoinDirectly}>
          <Text>{t("joinNow")}</Text>
        </LoaderButton>
        <Button className="bg-neutral-200" onPress={onDismiss}>
          <Text className="text-neutral-900">{t("close")}</Text>
        </Button>
      </SheetFooter>
    </View>
  );
}

export function useShowHelpFailed() {
  const { showBottomSheet } = useGlobalModal();
  const navigation = useNavigation();
  return (props: HelpFailedProps) =>
    void showBottomSheet({
      title: " ",
      component: HelpFailedContent,
      props: {
        ...props,
        openDraw() {
          const { campaignId } = props;
          if (!navigation.isFocused()) return;
          router.dismissTo({ pathname: "/fridaydraw", params: { campaignId } });
        },
      },
      options: sheetOfHeight("58%"),
    });
}
