import { View } from "react-native";
import { useTranslation } from "@/i18n/i18n";
import { Spinner } from "@/ui/Spinner";
import { ThemedText } from "@/ui/ThemedText";
import type { TransferRecipient } from "../recipient/recipient";
import { UserAvatar } from "@/ui/UserAvatar";
import { useSpoken } from "@/ui/useSpoken";

interface FixedRecipientProps {
  recipient: TransferRecipient | undefined;
  /** Null until it is known on which chain the transfer pays. */
  networkName: string | null;
}

/** Shows a recipient who was confirmed earlier, e.g. by their QR code. */
export function FixedRecipient({ recipient, networkName }: FixedRecipientProps) {
  const { t } = useTranslation();
  const { username = "", email = "", address } = recipient ?? {};
  const problem =
    recipient && !address && networkName !== null
      ? t("p2pTransfer.search.noWallet", { username, chain: networkName })
      : "";
  useSpoken(problem);
  if (!recipient) return <Spinner size={20} className="self-start" />;
  const place = networkName && t("p2pTransfer.sendAmount.onNetwork", { network: networkName });
  return (
    <View className="flex-row items-center gap-3">
      <UserAvatar size="sm" username={username} />
      <View className="flex-1">
        <ThemedText type="Body/MD/Semi-bold" numberOfLines={1} className="text-neutral-900">
          @{username}
        </ThemedText>
        <ThemedText type="Body/SM/Regular" className="text-neutral-700">
          {problem || (place ?? email)}
        </ThemedText>
      </View>
    </View>
  );
}
