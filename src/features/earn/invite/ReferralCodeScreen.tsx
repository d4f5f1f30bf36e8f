import { View } from "react-native";
import { useScreenTracking } from "@/core/analytics/useScreenTracking";
import { handleOpenInBrowser } from "@/core/browser";
import { TERMS_URL } from "@/core/constants";
import { useUserAccount } from "@/core/userAccount";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "@/ui/Button";
import { CopyButton } from "@/ui/CopyButton";
import { NavigationHeader } from "@/ui/NavigationHeader";
import { SafeArea } from "@/ui/SafeArea";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { InviteArt } from "../illustrations/people";
import { formatShareLink, SIGN_UP_POINTS } from "./links";
import { SocialShareButtons } from "./SocialShareButtons";

const points = { pointsEarned: SIGN_UP_POINTS };

/** The friends stack's invitation page: the user's code and link, to copy or to share. */
export function ReferralCodeScreen() {
  useScreenTracking("Invite_Friends");
  const { t } = useTranslation("inviteFriends");
  const { invitationCode, refetchInvitation } = useUserAccount();
  const code = invitationCode?.code;
  return (
    <SafeArea
      className="bg-background"
      header={<NavigationHeader type="back" title={t("title")} />}
      onRefresh={refetchInvitation}
    >
      <View className="gap-6 px-4 py-2">
        <View className="h-[268px] overflow-hidden rounded-2xl bg-primary-100">
          <InviteArt width="100%" height="100%" />
        </View>
        <View className="gap-2">
          <ThemedText role="heading" type="Heading/SM/Semi-bold" className="text-neutral-900">
            {t("getPoints", points)}
          </ThemedText>
          {[t("inviteAndEarn", points), t("referMore")].map((text) => (
            <ThemedText key={text} type="Body/SM/Regular" className="leading-5 text-neutral-600">
              {text}
            </ThemedText>
          ))}
        </View>
        <View className="gap-3">
          <ThemedText role="heading" type="Body/MD/Semi-bold" className="text-neutral-900">
            {t("inviteVia")}
          </ThemedText>
          <CopyField label={t("code")} value={code} />
          <CopyField label={t("referralLink")} value={code && formatShareLink(code, false)} />
        </View>
        <SocialShareButtons {...points} />
        <View className="items-center">
          <ThemedText type="Body/XSM/Regular" className="text-center text-neutral-600">
            {t("termsAgreement")}
          </ThemedText>
          <Button variant="link" size="xsm" onPress={() => void handleOpenInBrowser(TERMS_URL)}>
            <Text className="text-xs">{t("termsAndConditions")}</Text>
          </Button>
        </View>
      </View>
    </SafeArea>
  );
}

function CopyField({ label, value }: { label: string; value: string | undefined }) {
  return (
    <View role="group" aria-label={label} className="gap-1">
      <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
        {label}
      </ThemedText>
      <View className="h-12 flex-row items-center gap-3 rounded-lg bg-neutral-100 pl-4 pr-2">
        <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="flex-1 text-neutral-900">
          {value ?? "--"}
        </ThemedText>
        {!!value && (
          <CopyButton text={value} className="bg-neutral-900 px-3" iconClassName="size-4" />
        )}
      </View>
    </View>
  );
}
