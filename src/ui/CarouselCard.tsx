import { type ReactNode } from "react";
import { View } from "react-native";
import { Button } from "./Button";
import { Icons, type IconName } from "./icons";
import { Image, type ImageProps } from "./Image";
import { Pressable } from "./Pressable";
import { ThemedText } from "./ThemedText";

interface CarouselCardProps {
  headerIcon: ImageProps["source"];
  headerTitle: string;
  headerRight?: ReactNode;
  /** A string is drawn in large type; any other node is drawn as it is. */
  content: ReactNode;
  onPress?: (() => void) | undefined;
  actionText: string;
  actionDescription: string;
  actionIcon: IconName;
  actionOnPress?: (() => void) | undefined;
}

// The card has a fixed height, so font scaling is limited to what fits.
const dark = { maxFontSizeMultiplier: 1.3, className: "text-neutral-900" };

/** The amount that a card is about, in one line whatever the size of the system's font. */
export const CardFigure = ({ children }: { children: string }) => (
  <ThemedText
    {...dark}
    // The browser ignores `adjustsFontSizeToFit`, so a long amount starts smaller.
    type={children.length > 10 ? "Heading/MD/Semi-bold" : "Heading/LG/Semi-bold"}
    numberOfLines={1}
    adjustsFontSizeToFit
    minimumFontScale={0.6}
    style={{ fontVariant: ["tabular-nums"] }}
  >
    {children}
  </ThemedText>
);

/** One page of the accounts' carousel on the home screen; fills the carousel's height. */
export function CarouselCard({
  headerIcon,
  headerTitle,
  headerRight,
  content,
  onPress,
  actionText,
  actionDescription,
  actionIcon,
  actionOnPress,
}: CarouselCardProps) {
  const ActionIcon = Icons[actionIcon];
  return (
    <View className="mx-4 flex-1 overflow-hidden rounded-[16px]">
      <Pressable
        role="button"
        onPress={onPress}
        className="flex-1 gap-4 bg-white p-4 active:opacity-80"
      >
        <View className="h-6 flex-row items-center justify-between gap-2">
          <View className="shrink flex-row items-center gap-2">
            <Image source={headerIcon} className="size-6" />
            <ThemedText
              type="Body/MD/Semi-bold"
              numberOfLines={1}
              className="shrink text-neutral-900"
            >
              {headerTitle}
            </ThemedText>
          </View>
          {headerRight}
        </View>
        <View className="flex-1 justify-end">
          {typeof content === "string" ? <CardFigure>{content}</CardFigure> : content}
        </View>
      </Pressable>
      <View className="h-[76px] flex-row items-center gap-2 overflow-hidden bg-blue-200 px-4">
        <View className="flex-1">
          <ThemedText {...dark} type="Body/XSM/Semi-bold" numberOfLines={1}>
            {actionText}
          </ThemedText>
          <ThemedText {...dark} type="Body/XSM/Regular" numberOfLines={3}>
            {actionDescription}
          </ThemedText>
        </View>
        <Button
          variant="outline"
          size="icon"
          aria-label={actionText}
          hitSlop={8}
          onPress={actionOnPress}
          className="rounded-[8px] border-neutral-900 bg-transparent"
        >
          <ActionIcon strokeWidth={2} className="size-4 text-foreground" />
        </Button>
      </View>
    </View>
  );
}
