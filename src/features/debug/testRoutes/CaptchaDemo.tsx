import { View } from "react-native";
import { logger } from "@/core/logger";
import { useCaptcha } from "@/shell/captcha/useCaptcha";
import { BottomAction } from "@/ui/BottomAction";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { toast } from "@/ui/toast/toast";
import { Action, Title } from "../widgets";

const log = logger.child({ screen: "CaptchaDemo" });

export function CaptchaDemo() {
  const { verifyCaptcha, isVerifying } = useCaptcha({
    scene: "sensitive_action",
    onSuccess() {
      log.info("Event: Captcha verification successful");
      toast.systemSuccess("Captcha verification successful");
    },
    onError(message) {
      toast.systemError("Captcha verification failed");
      log.warn("Event: Captcha verification failed", message);
    },
  });

  async function verify() {
    try {
      await verifyCaptcha();
      log.info("Captcha verification successful");
    } catch {
      // `onError` has reported it.
    }
  }

  return (
    <SafeArea
      className="bg-background"
      header={<NavigationHeader />}
      bottomAction={
        <BottomAction>
          <Action label="Verify Captcha" size="lg" loading={isVerifying} onPress={verify} />
        </BottomAction>
      }
    >
      <View className="flex-1 items-center justify-center">
        <Title>Captcha POC</Title>
      </View>
    </SafeArea>
  );
}
