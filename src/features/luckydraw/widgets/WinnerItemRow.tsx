import { type ReactNode } from "react";
import { View } from "react-native";
import { Avatar, type AvatarSize } from "@/ui/Avatar";
import { ThemedText } from "@/ui/ThemedText";
import type { PrizeDisplay } from "../prize";
import { useTokenDisplay } from "../useTokenDisplay";
import type { WinnerItem } from "../winners";

export function WinnerItemRow({ item }: { item: WinnerItem }) {
  const prize = useTokenDisplay(item.tokenAddress, item.rawAmount, item);
  return (
    <PersonRow name={item.username} avatar={item.avatarUrl} detail={item.timeAgo}>
      <WonAmount prize={prize} />
    </PersonRow>
  );
}

interface PersonRowProps {
  name: string;
  /** Replaces the name as the first line. */
  title?: string;
  avatar: string | null | undefined;
  avatarSize?: AvatarSize | undefined;
  detail: string | null;
  children?: ReactNode;
}

export function PersonRow({ name, title, avatar, avatarSize, detail, children }: PersonRowProps) {
  return (
    <View className="flex-row items-center gap-3 rounded-2xl bg-neutral-100 p-3">
      <Avatar size={avatarSize} src={avatar} fallback={name} />
      <View className="flex-1 gap-0.5">
        <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="text-neutral-900">
          {title ?? name}
        </ThemedText>
        <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
          {detail}
        </ThemedText>
      </View>
      {children}
    </View>
  );
}

export function WonAmount({ prize }: { prize: PrizeDisplay }) {
  // A token amount is long, and has to leave room for the name.
  const type = prize.isStablecoin ? "Heading/XSM/Semi-bold" : "Body/XSM/Semi-bold";
  if (!prize.tokenSymbol) return <ThemedText type={type}>{prize.worth}</ThemedText>;
  return (
    <View className="items-end">
      <ThemedText type={type} className="text-neutral-900">
        <ThemedText type={type} className="text-success-700">
          +
        </ThemedText>
        {prize.isStablecoin ? prize.formattedUsdValue : prize.amountWithSymbol}
      </ThemedText>
      {!prize.isStablecoin && (
        <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
          ≈ {prize.formattedUsdValue}
        </ThemedText>
      )}
    </View>
  );
}
