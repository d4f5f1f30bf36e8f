import { Linking, View } from "react-native";
import { useAnalytics } from "@/core/analytics/useAnalytics";
import { cn } from "@/core/classNames";
import { APP_SITE_URL } from "@/core/constants";
import { copyToClipboard } from "@/core/clipboard";
import { telegramShareLink, xShareLink } from "@/core/shareLinks";
import { useUserAccount } from "@/core/userAccount";
import { canShare } from "@/device/share";
import { systemAlert } from "@/device/systemAlert";
import { useTranslation } from "@/i18n/i18n";
import { type IconComponent } from "./icons/icon";
import { IcSaveDownload } from "./icons/icSaveDownload";
import { Link } from "./icons/link";
import { Share } from "./icons/share";
import { Telegram } from "./icons/telegram";
import { Wechat } from "./icons/wechat";
import { X } from "./icons/X";
import { RoundButton } from "./RoundButton";
import { shareOrCopy } from "./shareOrCopy";
import { ThemedText } from "./ThemedText";

interface SocialShareCompactProps {
  /** The custom message and link replace the default invitation. */
  customMessage?: string | undefined;
  customUrl?: string | undefined;
  /** Use "dark" on dark backgrounds. */
  theme?: "light" | "dark" | undefined;
  className?: string | undefined;
  /** Given by screens that can save a picture. */
  onSave?: (() => void) | undefined;
  onCopyLink?: (() => void) | undefined;
  onShareGeneric?: (() => void) | undefined;
  onTelegramShare?: (() => void) | undefined;
  onXShare?: (() => void) | undefined;
  onWeChatShare?: (() => void) | undefined;
}

/** Buttons that copy a link and a message, open the share sheet, or post to a social network. */
export function SocialShareCompact({
  customMessage,
  customUrl,
  theme = "light",
  className,
  onSave,
  onCopyLink,
  onShareGeneric,
  onTelegramShare,
  onXShare,
  onWeChatShare,
}: SocialShareCompactProps) {
  const { t } = useTranslation();
  const { logUserAction } = useAnalytics();
  const { invitationCode } = useUserAccount();
  const code = invitationCode?.code;
  if (!code && !customMessage) return null;

  const link = customUrl ?? `${APP_SITE_URL}/invite/${code}`;
  const text = customMessage ?? `Join me on Zorvi! Use my invite code: ${code}`;
  const message = `${text}\n\n${link}`;

  const handleCopyLink = async () => {
    try {
      await copyToClipboard(link);
      systemAlert("Success", "Link copied to clipboard!");
      logUserAction("link_copied", { source: "social_share_compact", code });
      onCopyLink?.();
    } catch (error) {
      console.error("Copy link error:", error);
      systemAlert("Error", "Failed to copy link");
    }
  };

  const handleShareGeneric = async () => {
    try {
      const available = await canShare();
      const shared = await shareOrCopy(message);
      if (!available) logUserAction("generic_share", { platform: "native_share_fallback", code });
      else if (shared) logUserAction("generic_share", { platform: "native_share", code });
      onShareGeneric?.();
    } catch (error) {
      console.error("Generic share error:", error);
      systemAlert("Error", "Failed to share");
    }
  };

  /** Opens the network's page for a new post, and falls back to the share sheet. */
  const shareAt = async (url: string, network: string, platform: string, onShare?: () => void) => {
    try {
      if (!(await Linking.canOpenURL(url))) return await handleShareGeneric();
      await Linking.openURL(url);
      logUserAction("social_share_compact", { platform, code });
      onShare?.();
    } catch (error) {
      console.error(`${network} share error:`, error);
      await handleShareGeneric();
    }
  };
  const handleShareTelegram = () =>
    shareAt(telegramShareLink(text, link), "Telegram", "telegram", onTelegramShare);
  const handleShareX = () => shareAt(xShareLink(text, link), "X", "x_twitter", onXShare);

  const handleShareWeChat = async () => {
    try {
      if (!(await shareOrCopy(message))) return;
      logUserAction("social_share_compact", { platform: "wechat_native_share", code });
      onWeChatShare?.();
    } catch (error) {
      console.error("WeChat share error:", error);
      systemAlert("Error", "Failed to share to WeChat");
    }
  };

  const textClass = theme === "dark" ? "text-neutral-100" : "text-neutral-700";
  const labelled = (name: string, icon: IconComponent, onPress: () => void, fill?: string) => (
    // The label is wider than its button; negative margins keep the buttons of both rows aligned.
    <View className="-mx-3 w-[72px] items-center gap-1">
      <ShareButton name={name} icon={icon} onPress={onPress} className={fill} />
      <ThemedText
        type="Body/XSM/Regular"
        numberOfLines={2}
        aria-hidden
        className={cn("text-center", textClass)}
      >
        {name}
      </ThemedText>
    </View>
  );
  return (
    <View className={cn("items-center gap-4", className)}>
      <ThemedText type="Body/XSM/Semi-bold" className={textClass}>
        {t("common.shareWithFriendsTitle")}
      </ThemedText>
      <View className="flex-row gap-6">
        {labelled(t("common.copyLinkTitle"), Link, handleCopyLink)}
        {labelled(t("common.shareViaTitle"), Share, handleShareGeneric, "bg-neutral-300")}
        {onSave && labelled(t("common.save"), IcSaveDownload, onSave)}
      </View>
      <View className="flex-row gap-6">
        <ShareButton name="Telegram" icon={Telegram} onPress={handleShareTelegram} />
        <ShareButton name="X" icon={X} onPress={handleShareX} />
        <ShareButton name={t("controls.wechat")} icon={Wechat} onPress={handleShareWeChat} />
      </View>
    </View>
  );
}

interface ShareButtonProps {
  name: string;
  icon: IconComponent;
  onPress: () => void;
  className?: string | undefined;
}

function ShareButton({ name, icon: Icon, onPress, className }: ShareButtonProps) {
  return (
    <RoundButton aria-label={name} onPress={onPress} className={cn("bg-neutral-200", className)}>
      <Icon className="size-4 text-neutral-900" />
    </RoundButton>
  );
}
