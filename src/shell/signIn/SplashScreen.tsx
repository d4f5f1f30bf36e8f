import { useRouter } from "expo-router";
import { useEffect } from "react";
import { View } from "react-native";
import { SharedView } from "@/device/sharedView";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { ZorviLogoTitle } from "@/ui/icons/ZorviLogoTitle";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useWhenInFront } from "@/ui/useWhenInFront";
import { awaitedCode } from "./awaitedCode";
import { MoonIllustration } from "./MoonIllustration";

/** The first screen for signed-out users. */
export function SplashScreen() {
  const { t } = useTranslation("splash");
  const router = useRouter();
  const whenInFront = useWhenInFront();

  useEffect(() => {
    void awaitedCode().then((code) => {
      if (!code) return;
      whenInFront(() => router.push({ pathname: "/(auth)/otp-auth", params: { ...code } }));
    });
  }, [router, whenInFront]);

  return (
    <SafeArea
      className="bg-background"
      bottomAction={
        <BottomAction>
          <Button size="lg" onPress={() => router.replace("/login")}>
            <Text>{t("continueTitle")}</Text>
          </Button>
        </BottomAction>
      }
    >
      <View className="flex-1 items-center justify-center gap-12 px-4 py-6">
        <View role="heading" className="items-center gap-4">
          <ThemedText type="Heading/MD/Semi-bold" className="text-center text-neutral-700">
            {t("welcomeTitle")}
          </ThemedText>
          <SharedView name="logo-transition">
            <ZorviLogoTitle width={184} height={54} aria-label="Zorvi" />
          </SharedView>
        </View>
        <SharedView name="illustration-transition" className="aspect-[280/232] w-full max-w-80">
          <MoonIllustration width="100%" height="100%" />
        </SharedView>
      </View>
    </SafeArea>
  );
}
