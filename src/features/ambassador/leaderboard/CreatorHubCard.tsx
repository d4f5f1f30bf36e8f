import { View } from "react-native";
import { CREATOR_APPLY_URL } from "@/core/constants";
import { openUrl } from "@/device/browser";
import { useTranslation } from "@/i18n/i18n";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { Megaphone } from "../widgets/illustrations";
import { log } from "./log";

const apply = () =>
  openUrl(CREATOR_APPLY_URL).catch((error: unknown) =>
    log.warn("Failed to open ambassador apply URL", error),
  );

/** Leads to the web page on which users apply to become creators. */
export function CreatorHubCard() {
  const { t } = useTranslation("ambassador.applyCard");
  return (
    <Pressable
      role="link"
      onPress={() => void apply()}
      className="min-h-[95px] flex-row items-center gap-3 rounded-2xl bg-white px-4 active:opacity-80"
    >
      <View className="flex-1 gap-1">
        <View className="flex-row items-center gap-1">
          <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
            {t("title")}
          </ThemedText>
          <ChevronRight className="size-4 text-neutral-900" />
        </View>
        <ThemedText
          type="Body/XSM/Regular"
          numberOfLines={2}
          className="leading-4 text-neutral-700"
        >
          {t("description")}
        </ThemedText>
      </View>
      <Megaphone size={76} />
    </Pressable>
  );
}
