import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import { View } from "react-native";
import { withTimeout } from "@/core/async";
import { logger } from "@/core/logger";
import { signedInUserId } from "@/core/session/tokenManager";
import { onBackPress } from "@/device/backPress";
import { useTranslation } from "@/i18n/i18n";
import { BottomAction } from "@/ui/BottomAction";
import { LoaderButton } from "@/ui/LoaderButton";
import { SafeArea } from "@/ui/SafeArea";
import { Spinner } from "@/ui/Spinner";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { useReplaceScreen } from "@/ui/useReplaceScreen";
import { useRouteParams } from "@/ui/useRouteParams";
import { Message } from "../Message";
import { AccountReadyIllustration } from "./AccountReadyIllustration";
import { getPostSignupInviteDestination } from "./inviteDestination";
import { MoonIllustration } from "./MoonIllustration";
import { noteReceived } from "./newcomer";

const log = logger.child({ screen: "AccountSetup" });
const settingUpTime = 2000;
const inviteLookupTimeout = 5000;

/** Greets a new user, then opens the screen of their invitation, or else home. */
export function AccountSetup() {
  const { triggeredBy } = useRouteParams<{ triggeredBy?: string }>();
  const [openedAt] = useState(Date.now);
  const [isReady, setIsReady] = useState(false);

  useEffect(() => {
    log.info("Setting up the account", { triggeredBy });
    const rest = Math.max(0, openedAt + settingUpTime - Date.now());
    const timer = setTimeout(() => setIsReady(true), rest);
    return () => clearTimeout(timer);
  }, [openedAt, triggeredBy]);

  // Back is blocked because it would return to a code that is already used.
  useFocusEffect(useCallback(() => onBackPress(() => {}), []));

  return isReady ? <Ready /> : <SettingUp />;
}

function SettingUp() {
  const { t } = useTranslation("accountSetup");
  return (
    <SafeArea className="bg-background">
      <View className="flex-1 items-center justify-center gap-8 px-4">
        <View className="aspect-[280/232] w-60">
          <MoonIllustration width="100%" height="100%" />
        </View>
        <ThemedText className="text-center text-neutral-700">{t("settingUp")}</ThemedText>
        <Spinner size={36} />
      </View>
    </SafeArea>
  );
}

function Ready() {
  const { t } = useTranslation("accountSetup");
  const replaceScreen = useReplaceScreen();
  const [isLeaving, setIsLeaving] = useState(false);

  const leave = async () => {
    setIsLeaving(true);
    const userId = signedInUserId();
    try {
      const destination = await withTimeout(
        getPostSignupInviteDestination(),
        inviteLookupTimeout,
        null,
      );
      // Without an answer, the home screen asks again.
      if (userId && destination !== null) await noteReceived(userId, "invitation");
      replaceScreen(destination ?? "/home");
    } catch (error) {
      log.warn("Failed to check pending invite, proceeding to home", error);
      replaceScreen("/home");
    }
  };

  return (
    <SafeArea
      className="bg-background"
      bottomAction={
        <BottomAction>
          <LoaderButton size="lg" loading={isLeaving} onPress={() => void leave()}>
            <Text>{t("letsGo")}</Text>
          </LoaderButton>
        </BottomAction>
      }
    >
      <View className="flex-1 items-center justify-center gap-8 px-4 py-6">
        <AccountReadyIllustration width={280} />
        <Message type="Heading/MD/Semi-bold" title={t("readyTitle")} text={t("readySubtitle")} />
      </View>
    </SafeArea>
  );
}
