import { useRouter } from "expo-router";
import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { AccountReadyIllustration } from "./AccountReadyIllustration";

export function AuthSuccess() {
  const { t } = useTranslation("authSuccess");
  const router = useRouter();
  return (
    <SafeArea
      className="bg-background"
      bottomAction={
        <BottomAction>
          <Button size="lg" onPress={() => router.replace("/(app)/(tabs)/home")}>
            <Text>{t("letsGo")}</Text>
          </Button>
        </BottomAction>
      }
    >
      <View className="flex-1 items-center justify-center gap-8 px-4 py-6">
        <View className="size-[184px] justify-center">
          <AccountReadyIllustration width={184} />
        </View>
        <ThemedText role="heading" type="Heading/MD/Semi-bold" className="text-center">
          {t("accountReady")}
        </ThemedText>
      </View>
    </SafeArea>
  );
}
