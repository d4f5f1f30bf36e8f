import { type ReactNode } from "react";
import { View } from "react-native";
import { ChevronRight } from "@/ui/icons/chevronRight";
import { type IconComponent } from "@/ui/icons/icon";
import { Image } from "@/ui/Image";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { LuckyDrawGroup } from "../model";
import { useTokenDisplay } from "../useTokenDisplay";

export interface DrawCount {
  icon?: IconComponent;
  text: string;
}

interface DrawRowProps {
  group: LuckyDrawGroup;
  title: string;
  titleIcon?: IconComponent | undefined;
  badge: ReactNode;
  tileIcon: IconComponent;
  counts: DrawCount[];
  onPress: () => void;
  /** Shown below the prize. */
  children: ReactNode;
}

/** A draw in a list. It stays hidden while its token is unknown, because the amount would be a guess. */
export function DrawRow({
  group,
  title,
  titleIcon: TitleIcon,
  badge,
  tileIcon: TileIcon,
  counts,
  onPress,
  children,
}: DrawRowProps) {
  const prize = useTokenDisplay(group.tokenAddress, group.totalRewards, group);
  if (!prize.tokenSymbol) return null;
  return (
    <Pressable
      role="button"
      onPress={onPress}
      className="gap-3 rounded-2xl bg-neutral-100 p-4 active:opacity-70"
    >
      <View className="flex-row items-center gap-1.5">
        {TitleIcon && <TitleIcon className="size-4 text-neutral-700" />}
        <ThemedText type="Body/SM/Semi-bold" numberOfLines={1} className="flex-1 text-neutral-700">
          {title}
        </ThemedText>
        {badge}
      </View>
      <View className="flex-row items-center gap-4">
        <View className="size-14 items-center justify-center rounded-2xl bg-white">
          <TileIcon className="size-7 text-play-to" />
          <Image source={prize.tokenIcon} className="absolute -bottom-1 -right-1 size-6" />
        </View>
        <View className="flex-1 items-start gap-0.5">
          <ThemedText type="Heading/SM/Semi-bold" className="text-neutral-900">
            {prize.amountWithSymbol}
          </ThemedText>
          {!prize.isStablecoin && <Detail>≈ {prize.formattedUsdValue}</Detail>}
          {children}
        </View>
        <ChevronRight className="size-4 text-neutral-600" />
      </View>
      {counts.length > 0 && (
        <View className="flex-row flex-wrap gap-x-4 gap-y-1 border-t border-neutral-200 pt-3">
          {counts.map(({ icon: Icon, text }) => (
            <View key={text} className="flex-row items-center gap-1">
              {Icon && <Icon className="size-4 text-neutral-700" />}
              <Detail>{text}</Detail>
            </View>
          ))}
        </View>
      )}
    </Pressable>
  );
}

export const Detail = ({ children }: { children: ReactNode }) => (
  <ThemedText type="Body/XSM/Regular" className="text-neutral-700">
    {children}
  </ThemedText>
);

/** Looks like a button, but belongs to the row around it: a button inside a button is out of a screen reader's reach. */
export const RowAction = ({ label }: { label: string }) => (
  <View className="h-8 justify-center rounded-full bg-neutral-900 px-3">
    <ThemedText type="Body/XSM/Semi-bold" className="text-white">
      {label}
    </ThemedText>
  </View>
);
