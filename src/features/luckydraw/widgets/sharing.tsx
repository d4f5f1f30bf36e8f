import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { CopyButton } from "@/ui/CopyButton";
import { SocialShareCompact } from "@/ui/SocialShareCompact";
import { ThemedText } from "@/ui/ThemedText";
import { formatShareLink } from "../redPackets/defaults";

export function ShareLinkBox({ shareCode, shorten }: { shareCode: string; shorten: boolean }) {
  const { t } = useTranslation();
  return (
    <View className="gap-2">
      <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
        {t("luckyDrawDetail.shareLinkTitle")}
      </ThemedText>
      <View className="h-14 flex-row items-center gap-3 rounded-2xl bg-neutral-100 pl-4 pr-3">
        <ThemedText
          type="Body/SM/Regular"
          numberOfLines={1}
          ellipsizeMode={shorten ? "middle" : "tail"}
          className="flex-1 text-neutral-700"
        >
          {formatShareLink(shareCode, shorten)}
        </ThemedText>
        <CopyButton text={formatShareLink(shareCode, false)} className="bg-neutral-900" />
      </View>
    </View>
  );
}

export const ShareRow = ({ shareCode, message }: { shareCode: string; message: string }) => (
  <SocialShareCompact customUrl={formatShareLink(shareCode, false)} customMessage={message} />
);
