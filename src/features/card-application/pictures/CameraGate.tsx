import { useEffect, type ReactNode } from "react";
import { View } from "react-native";
import { type Logger } from "@/core/logger";
import { useCameraAccess } from "@/device/cameraAccess";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { goBack } from "@/ui/goBack";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

interface CameraGateProps {
  texts: "cardApplication.cameraCapture" | "cardApplication.selfieCapture";
  log: Logger;
  /** The camera that is needed has failed to start. */
  isUnavailable: boolean;
  children: ReactNode;
}

/** Asks for the camera permission, and shows its children once a camera can be used. */
export function CameraGate({ texts, log, isUnavailable, children }: CameraGateProps) {
  const { t } = useTranslation(texts);
  const { access, request, openSettings } = useCameraAccess();

  useEffect(() => {
    if (access !== "refused") return;
    log.info("Requesting camera permission...");
    void request();
  }, [access, request, log]);

  if (access === "granted" && !isUnavailable) return children;

  if (access !== "refused") {
    return (
      <SafeArea header={<NavigationHeader type="back" />}>
        <View className="grow items-center justify-center pb-14">
          <ThemedText className="text-white">{t("loading")}</ThemedText>
        </View>
      </SafeArea>
    );
  }

  return (
    <SafeArea>
      <View className="grow justify-center gap-3 px-8">
        <ThemedText role="heading" type="Heading/SM/Semi-bold" className="text-center text-white">
          {t("permission.title")}
        </ThemedText>
        <ThemedText className="pb-5 text-center leading-6 text-neutral-400">
          {t("permission.message")}
        </ThemedText>
        <Button size="lg" onPress={() => void openSettings()}>
          <Text>{t("permission.openSettings")}</Text>
        </Button>
        <Button variant="none" onPress={goBack}>
          <Text className="text-white">{t("permission.goBack")}</Text>
        </Button>
      </View>
    </SafeArea>
  );
}
