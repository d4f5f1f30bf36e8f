import { View } from "react-native";
import { Avatar } from "@/ui/Avatar";
import { ThemedText } from "@/ui/ThemedText";
import { getTokenDisplaySymbol } from "@/wallet/tokens/display";
import { Chip } from "./badges";

interface ClaimedUserItemProps {
  claimer: { username: string; avatar?: string | null | undefined };
  tokenSymbol: string;
  /** Both amounts are already formatted. */
  rewardAmount: string;
  usdValue: string;
  isStablecoin: boolean;
}

export function ClaimedUserItem({
  claimer,
  tokenSymbol,
  rewardAmount,
  usdValue,
  isStablecoin,
}: ClaimedUserItemProps) {
  const reward = isStablecoin
    ? `$${rewardAmount}`
    : `${rewardAmount} ${getTokenDisplaySymbol(tokenSymbol)}`;
  return (
    <View className="flex-row items-center gap-3">
      <Avatar size="lg" src={claimer.avatar} fallback={claimer.username} />
      <View className="flex-1 gap-1">
        <ThemedText type="Body/MD/Semi-bold" numberOfLines={1} className="text-neutral-900">
          {claimer.username}
        </ThemedText>
        <View className="flex-row items-center gap-1">
          <Chip tone="outline" label={reward} />
          {!isStablecoin && (
            <ThemedText type="Body/XSM/Regular" className="text-neutral-600">
              · {usdValue}
            </ThemedText>
          )}
        </View>
      </View>
    </View>
  );
}
