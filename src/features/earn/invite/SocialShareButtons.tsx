import { View, type StyleProp, type ViewStyle } from "react-native";
import { cn } from "@/core/classNames";
import { useUserAccount } from "@/core/userAccount";
import { useTranslation } from "@/i18n/i18n";
import { Facebook } from "@/ui/icons/facebook";
import { More } from "@/ui/icons/more";
import { Telegram } from "@/ui/icons/telegram";
import { Whatsapp } from "@/ui/icons/whatsapp";
import { RoundButton } from "@/ui/RoundButton";
import { SIGN_UP_POINTS } from "./links";
import { shareInvitation, shareOnNetwork } from "./share";

const networks = [
  { network: "telegram", name: "Telegram", Icon: Telegram },
  { network: "facebook", name: "Facebook", Icon: Facebook },
  { network: "whatsapp", name: "WhatsApp", Icon: Whatsapp },
] as const;

interface SocialShareButtonsProps {
  pointsEarned?: number | undefined;
  className?: string | undefined;
  style?: StyleProp<ViewStyle>;
}

export function SocialShareButtons({
  pointsEarned = SIGN_UP_POINTS,
  className,
  style,
}: SocialShareButtonsProps) {
  const { t } = useTranslation();
  const code = useUserAccount().invitationCode?.code;
  if (!code) return null;
  return (
    <View className={cn("flex-row justify-center gap-6", className)} style={style}>
      {networks.map(({ network, name, Icon }) => (
        <RoundButton
          key={network}
          aria-label={name}
          onPress={() => void shareOnNetwork(network, code, pointsEarned)}
          className="bg-neutral-200"
        >
          <Icon className="size-5 text-neutral-900" />
        </RoundButton>
      ))}
      <RoundButton
        aria-label={t("common.shareViaTitle")}
        onPress={() => void shareInvitation(code, pointsEarned)}
        className="bg-neutral-200"
      >
        <More className="size-5 text-neutral-900" />
      </RoundButton>
    </View>
  );
}
