import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useScreenSize } from "@/device/screenSize";
import { Rays } from "@/features/luckydraw/illustrations/scenes";
import { useTranslation } from "@/i18n/i18n";
import { InfoButton } from "@/ui/InfoButton";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import { palettes, type Tone } from "./artwork";

/** The cards have a fixed height, so their texts grow only this far with the system's font. */
export const limitedScale = { maxFontSizeMultiplier: 1.3 };

/** On such a phone the picture and the buttons give up some width, so that no amount is cut. */
export const useIsNarrow = () => useScreenSize().width < 360;

interface CardFrameProps {
  onPress: (() => void) | undefined;
  className: string;
  children: ReactNode;
}

/**
 * A card that is pressed as a whole. It has no role, because a screen reader can't reach buttons
 * inside a button; `CardTitle` offers the press in its place.
 */
export const CardFrame = ({ onPress, className, children }: CardFrameProps) => (
  <Pressable
    accessible={false}
    tabIndex={-1}
    onPress={onPress}
    className={cn("mx-4 overflow-hidden rounded-2xl", className)}
  >
    {children}
  </Pressable>
);

/** The column beside the picture. Its rows share the free height evenly, however many there are. */
export function CardBody({ expanded, children }: { expanded: boolean; children: ReactNode }) {
  const isRoomy = !useIsNarrow() && expanded;
  return (
    <View
      className={cn(
        "flex-1",
        expanded ? "items-start justify-evenly" : "justify-between gap-2 pb-3 pt-3.5",
        isRoomy ? "px-4" : "px-3",
      )}
    >
      {children}
    </View>
  );
}

interface CardTitleProps {
  title: string;
  onPress: (() => void) | undefined;
  onInfo: (() => void) | undefined;
  onDark?: boolean;
}

export function CardTitle({ title, onPress, onInfo, onDark = false }: CardTitleProps) {
  const { t } = useTranslation();
  const isNarrow = useIsNarrow();
  const colour = onDark ? "text-white" : "text-neutral-900";
  return (
    <View className="-my-1.5 h-8 max-w-full flex-row items-center">
      <Pressable role={onPress ? "link" : "heading"} onPress={onPress} className="shrink">
        <ThemedText
          {...limitedScale}
          type="Heading/XSM/Semi-bold"
          numberOfLines={1}
          className={colour}
          style={isNarrow && { fontSize: 14 }}
        >
          {title}
        </ThemedText>
      </Pressable>
      {onInfo && (
        <InfoButton
          label={t("play.rulesOf", { title })}
          onPress={onInfo}
          iconClassName={cn("size-4", onDark && "text-neutral-400")}
        />
      )}
    </View>
  );
}

export const Caption = ({ onDark = false, children }: { onDark?: boolean; children: string }) => (
  <ThemedText
    {...limitedScale}
    type="Body/XSM/Regular"
    className={onDark ? "text-neutral-300" : "text-neutral-700"}
  >
    {children}
  </ThemedText>
);

export const CardBadge = ({
  label,
  ground,
  ink,
}: {
  label: string;
  ground: string;
  ink: string;
}) => (
  <View className="rounded-full px-2 py-1" style={{ backgroundColor: ground }}>
    <ThemedText
      maxFontSizeMultiplier={1}
      type="Body/XSM/Semi-bold"
      style={{ color: ink, fontSize: 11 }}
    >
      {label}
    </ThemedText>
  </View>
);

export const expiredBadge = { ground: "#495057", ink: "#E9ECEF" };
export const upcomingBadge = { ground: "#007AFF", ink: "#FFFFFF" };

interface PictureColumnProps {
  tone: Tone;
  badge: ReactNode;
  children: ReactNode;
}

export function PictureColumn({ tone, badge, children }: PictureColumnProps) {
  const isNarrow = useIsNarrow();
  return (
    <View
      className="items-center justify-center overflow-hidden"
      style={{ width: isNarrow ? 80 : 100, backgroundColor: palettes[tone].ground }}
    >
      <View aria-hidden className="absolute inset-0">
        <Rays />
      </View>
      <View aria-hidden className="pt-4" style={isNarrow && { transform: [{ scale: 0.8 }] }}>
        {children}
      </View>
      <View className="absolute top-3">{badge}</View>
    </View>
  );
}
