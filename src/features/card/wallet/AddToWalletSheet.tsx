import { View } from "react-native";
import {
  APPLE_WALLET_HELP_URL,
  GOOGLE_WALLET_HELP_URL,
  GOOGLE_WALLET_VERIFY_URL,
} from "@/core/constants";
import { walletPlatform } from "@/device/walletProvisioning";
import { useTranslation } from "@/i18n/i18n";
import { gapBetween } from "@/i18n/joinTexts";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { ThemedText } from "@/ui/ThemedText";
import { useBusyAction } from "@/ui/useBusyAction";
import { MainButton } from "../widgets/MainButton";
import { TextLink } from "../widgets/TextLink";

/** Each step is its text, and perhaps a sub-step. */
const instructions = {
  android: {
    helpUrl: GOOGLE_WALLET_HELP_URL,
    steps: ([1, 2, 3, 4, 5, 6, 7, 8, 9] as const).map((step) => [`android.step${step}`] as const),
  },
  ios: {
    helpUrl: APPLE_WALLET_HELP_URL,
    steps: [
      ["ios.step1"],
      ["ios.step2", "ios.step2_sub1"],
      ["ios.step3"],
      ["ios.step4", "ios.step4_sub1"],
      ["ios.step5"],
    ],
  },
} as const;

interface AddToWalletProps {
  onShowCardDetails: () => Promise<void>;
}

/** How to add the card to the phone's wallet by hand. */
function AddToWalletContent({ onShowCardDetails }: AddToWalletProps) {
  const { t } = useTranslation("spend.card.addToWallet");
  const [isRevealing, reveal] = useBusyAction(onShowCardDetails);
  const { steps, helpUrl } = instructions[walletPlatform];
  return (
    <View className="gap-3 pb-2">
      {steps.map(([step, subStep], index) => (
        <View key={step} className="flex-row gap-2">
          <ThemedText type="Body/SM/Semi-bold" className="min-w-5 leading-5 text-primary-700">
            {index + 1}.
          </ThemedText>
          <ThemedText type="Body/SM/Regular" className="flex-1 leading-5">
            {t(step)}
            {subStep && `\n${t(subStep)}`}
            {step === "android.step9" && (
              <>
                {gapBetween(t(step), t("android.step9_1"))}
                <TextLink url={GOOGLE_WALLET_VERIFY_URL}>{t("android.step9_1")}</TextLink>
              </>
            )}
          </ThemedText>
        </View>
      ))}
      <TextLink selectable url={helpUrl} type="Body/XSM/Regular" className="pt-1 text-primary-700">
        {t(`${walletPlatform}.readMore`, { url: helpUrl })}
      </TextLink>
      <SheetFooter>
        <MainButton label={t("showCardDetails")} loading={isRevealing} onPress={reveal} />
      </SheetFooter>
    </View>
  );
}

export function useShowAddToWallet(onShowCardDetails: () => Promise<void>) {
  const { t } = useTranslation("spend.card.addToWallet");
  const { showBottomSheet } = useGlobalModal();
  return () =>
    void showBottomSheet({
      title: t(`${walletPlatform}.title`),
      component: AddToWalletContent,
      props: { onShowCardDetails },
      options: {
        snapPoints: ["90%"],
        initialSnapIndex: 0,
        enablePanDownToClose: true,
        enableDynamicSizing: true,
      },
    });
}
