import { useState } from "react";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { useBiometricGuard } from "@/shell/biometrics/useBiometricGuard";
import { Button } from "@/ui/Button";
import { IcEye } from "@/ui/icons/icEye";
import { IcEyeOff } from "@/ui/icons/icEyeOff";
import { useGlobalModal, type SheetContentProps } from "@/ui/modal/modalStack";
import { SheetFooter } from "@/ui/modal/SheetFooter";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { CopyPhrase, Phrase, PhraseBox, phraseSheetOptions, useAbsenceLock } from "./PhraseBox";
import { useSeedPhrase } from "./useSeedPhrase";

export function ExportWalletContent({ onDismiss }: SheetContentProps) {
  const { t } = useTranslation();
  const state = useSeedPhrase();
  const [isRevealed, setRevealed] = useState(false);
  const Eye = isRevealed ? IcEye : IcEyeOff;
  const isUnavailable = state.isLoading || !!state.error;
  useAbsenceLock(onDismiss);

  const eyeButton = (
    <Pressable
      role="button"
      aria-label={t(`settings.exportWallet.${isRevealed ? "hidePhrase" : "showPhrase"}`)}
      disabled={isUnavailable}
      onPress={() => setRevealed(!isRevealed)}
      className="-m-3 size-11 items-center justify-center rounded-full"
    >
      <Eye className={isUnavailable ? "size-5 text-neutral-400" : "size-5 text-neutral-900"} />
    </Pressable>
  );

  return (
    <View className="gap-4">
      <PhraseBox label={t("settings.exportWallet.seedPhraseLabel")} right={eyeButton}>
        <Phrase state={state} isRevealed={isRevealed} />
        {!!state.seedPhrase && (
          <CopyPhrase phrase={state.seedPhrase} label={t("settings.exportWallet.copyText")} />
        )}
      </PhraseBox>
      <ThemedText type="Body/XSM/Regular" className="text-center text-neutral-600">
        {t("settings.exportWallet.infoText")}
      </ThemedText>
      <SheetFooter>
        <Button size="lg" className="bg-neutral-900" onPress={onDismiss}>
          <Text>{t("common.done")}</Text>
        </Button>
      </SheetFooter>
    </View>
  );
}

/** Returns a function that opens the sheet once the biometric guard has passed. */
export function useShowExportWallet() {
  const { t } = useTranslation("settings.exportWallet");
  const { guard } = useBiometricGuard();
  const { showBottomSheet } = useGlobalModal();
  return async () => {
    if (!(await guard("wallet_export"))) return;
    showBottomSheet({
      title: t("title"),
      message: t("message"),
      component: ExportWalletContent,
      options: phraseSheetOptions,
    });
  };
}
