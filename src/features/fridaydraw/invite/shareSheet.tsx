import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { CopyButton } from "@/ui/CopyButton";
import { Check } from "@/ui/icons/check";
import { useGlobalModal } from "@/ui/modal/modalStack";
import { SocialShareCompact } from "@/ui/SocialShareCompact";
import { ThemedText } from "@/ui/ThemedText";
import { useCopiedMark } from "@/ui/useCopiedMark";
import { sheetOfHeight } from "../widgets/sheetOptions";
import { inviteLinkOf } from "./inviteLinks";

const SHOWN_LENGTH = 20;

interface SharedLink {
  referralLink?: string | undefined;
  /** Makes the link when no `referralLink` is given. */
  shareCode?: string | undefined;
}

export function ShareContent({
  referralLink,
  shareCode = "",
  customMessage,
}: SharedLink & { customMessage?: string | undefined }) {
  const { t } = useTranslation("fridayDraw.invite");
  const { isCopied, markCopied } = useCopiedMark();

  const link = referralLink ?? inviteLinkOf(shareCode);
  const message = customMessage ?? t("shareMessage");
  return (
    <View className="gap-3 pb-4">
      <View className="flex-row gap-2">
        <View className="min-h-14 flex-1 justify-center gap-0.5 rounded-lg bg-neutral-100 px-4">
          <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
            {t("inviteLink")}
          </ThemedText>
          <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-neutral-900">
            {link.length > SHOWN_LENGTH ? `${link.slice(0, SHOWN_LENGTH)}...` : link}
          </ThemedText>
        </View>
        {isCopied ? (
          <View className="size-14 items-center justify-center rounded-lg bg-success-700">
            <Check className="size-6 text-white" />
          </View>
        ) : (
          <CopyButton
            text={`${message}\n\n${link}`}
            onCopy={() => markCopied()}
            className="size-14 bg-neutral-900 px-0"
          />
        )}
      </View>
      <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
        {t("copyHint")}
      </ThemedText>
      <SocialShareCompact customUrl={link} customMessage={message} className="mt-6" />
    </View>
  );
}

interface ShareRequest extends SharedLink {
  sheetTitle?: string | undefined;
  shareMessage?: string | undefined;
}

export function useShowFridayDrawShare() {
  const { t } = useTranslation("fridayDraw.invite");
  const { showBottomSheet } = useGlobalModal();
  return ({ sheetTitle, shareMessage, ...link }: ShareRequest = {}) =>
    void showBottomSheet({
      title: sheetTitle ?? t("sheetTitle"),
      component: ShareContent,
      props: { ...link, customMessage: shareMessage },
      options: sheetOfHeight("70%"),
    });
}
