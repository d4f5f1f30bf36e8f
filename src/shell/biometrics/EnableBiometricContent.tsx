import { useState, type ReactNode } from "react";
import { View } from "react-native";
import { openBiometricSettings } from "@/device/biometrics";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { IcFaceId } from "@/ui/icons/icFaceId";
import { TouchFinger } from "@/ui/icons/touchFinger";
import { type SheetContentProps } from "@/ui/modal/modalStack";
import { SuccessTick } from "@/ui/SuccessTick";
import { Text } from "@/ui/Text";
import { Message } from "../Message";
import { getBiometricLabel } from "./label";
import { useBiometricAuth } from "./useBiometricAuth";

interface EnableBiometricContentProps extends SheetContentProps {
  onEnabled: () => void;
}

export function EnableBiometricContent({ onDismiss, onEnabled }: EnableBiometricContentProps) {
  const { t } = useTranslation();
  const { typeName, refreshCapability, setEnabled } = useBiometricAuth();
  const [isOn, setIsOn] = useState(false);
  const biometricType = getBiometricLabel(typeName, t);

  /** Rejects when the capability check fails. The service has already logged that. */
  const enable = async () => {
    const { hasHardware, isEnrolled } = await refreshCapability();
    if (!hasHardware || !isEnrolled) {
      systemAlert(t("biometric.enable.permissionRequired", { biometricType }), undefined, [
        { text: t("biometric.enable.cancel"), style: "cancel" },
        { text: t("biometric.enable.openSettings"), onPress: () => void openBiometricSettings() },
      ]);
    } else if (await setEnabled(true)) {
      setIsOn(true);
      onEnabled();
    }
  };

  if (isOn) {
    return (
      <View className="gap-8 pb-2 pt-4">
        <Pictured
          picture={<SuccessTick />}
          title={t("biometric.enable.successTitle", { biometricType })}
          text={t("biometric.enable.successDescription", { biometricType })}
        />
        <Button onPress={onDismiss}>
          <Text>{t("biometric.enable.close")}</Text>
        </Button>
      </View>
    );
  }
  const Icon = typeName === "face_id" ? IcFaceId : TouchFinger;
  return (
    <View className="gap-8 pb-2 pt-4">
      <Pictured
        picture={
          <View className="size-24 items-center justify-center rounded-full bg-primary-100">
            <Icon className="size-12 text-primary" />
          </View>
        }
        title={t("biometric.enable.title")}
        text={t("biometric.enable.description")}
      />
      <View className="flex-row gap-3">
        <Button variant="outline" className="flex-1" onPress={onDismiss}>
          <Text>{t("biometric.enable.notNow")}</Text>
        </Button>
        <Button className="flex-1" onPress={() => void enable().catch(() => {})}>
          <Text>{t("biometric.enable.button")}</Text>
        </Button>
      </View>
    </View>
  );
}

function Pictured({ picture, title, text }: { picture: ReactNode; title: string; text: string }) {
  return (
    <View className="items-center gap-6">
      {picture}
      <Message type="Heading/SM/Semi-bold" title={title} text={text} />
    </View>
  );
}
