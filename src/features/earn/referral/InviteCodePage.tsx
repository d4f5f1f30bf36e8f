import { router } from "expo-router";
import { useEffect } from "react";
import { View } from "react-native";
import { logger } from "@/core/logger";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import { useRouteParams } from "@/ui/useRouteParams";
import { LoadingNotice } from "../LoadingNotice";
import { useReferralCode } from "./useReferralCode";

const log = logger.child({ page: "InviteCodePage" });

/** Stores the code of an invitation link and hands the user on to the home tab. */
export function InviteCodePage() {
  const { t } = useTranslation("inviteCode");
  const { code } = useRouteParams<{ code?: string }>();
  // The hook's effect runs first, so the path's code replaces one from the link's query.
  const { setReferralCode } = useReferralCode();

  useEffect(() => {
    try {
      if (code) {
        log.info("Processing invite code:", { code });
        setReferralCode(code);
      } else {
        log.warn("No invite code provided");
      }
    } catch (error) {
      log.error("Error processing invite code:", error);
    }
    // A plain `replace` would mount a second set of tabs above those of a running app.
    router.dismissTo("/home");
  }, [code, setReferralCode]);

  return (
    <View className="flex-1 justify-center gap-2 bg-background px-4">
      <LoadingNotice text={t("processing")} className="py-0" />
      {!!code && (
        <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-center">
          {t("code", { code })}
        </ThemedText>
      )}
    </View>
  );
}
