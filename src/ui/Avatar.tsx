import { type ImageSource } from "expo-image";
import { useState } from "react";
import { View } from "react-native";
import { Path, Svg } from "react-native-svg";
import { cn } from "@/core/classNames";
import { getInitials } from "@/core/text";
import { useTranslation } from "@/i18n/i18n";
import { Camera } from "./icons/camera";
import { Image } from "./Image";
import { Pressable } from "./Pressable";
import { ThemedText, type ThemedTextType } from "./ThemedText";

/**
 * Lengths are in points. The circle's size is a class, so that a caller's class can override it.
 */
const sizes = {
  xs: { circle: "size-6", person: 12, letter: 14, badge: 16, camera: 4 },
  sm: { circle: "size-8", person: 16, letter: 14, badge: 16, camera: 4 },
  md: { circle: "size-10", person: 20, letter: 14, badge: 20, camera: 8 },
  lg: { circle: "size-12", person: 24, letter: 24, badge: 24, camera: 10 },
  xl: { circle: "size-16", person: 32, letter: 24, badge: 28, camera: 14 },
  "2xl": { circle: "size-20", person: 40, letter: 24, badge: 32, camera: 16 },
  "3xl": { circle: "size-24", person: 48, letter: 24, badge: 36, camera: 18 },
};

export type AvatarSize = keyof typeof sizes;

export const avatarCircle = (size: AvatarSize) => sizes[size].circle;

/** The lightest shade of each hue on which a white initial has a contrast of 4.5. */
const nameColours = [
  "bg-blue-600",
  "bg-green-700",
  "bg-purple-600",
  "bg-orange-700",
  "bg-pink-600",
  "bg-indigo-600",
  "bg-teal-700",
  "bg-red-600",
  "bg-yellow-700",
  "bg-cyan-700",
];

/** The same name has the same colour on every screen. */
const colourOf = (name: string) => nameColours[name.charCodeAt(0) % nameColours.length];

export interface AvatarProps {
  src?: string | number | ImageSource | null | undefined;
  alt?: string | undefined;
  size?: AvatarSize | undefined;
  /** The name whose initial is shown when there is no picture. */
  fallback?: string | null | undefined;
  fallbackBgClassName?: string | undefined;
  fallbackTextType?: ThemedTextType | undefined;
  fallbackTextClassName?: string | undefined;
  showEditButton?: boolean | undefined;
  editable?: boolean | undefined;
  onEdit?: (() => void) | undefined;
  className?: string | undefined;
}

export function Avatar({
  src,
  alt,
  size = "md",
  fallback,
  fallbackBgClassName,
  fallbackTextType = "Body/MD/Semi-bold",
  fallbackTextClassName,
  showEditButton = false,
  editable = false,
  onEdit,
  className,
}: AvatarProps) {
  const { t } = useTranslation();
  const [broken, setBroken] = useState<typeof src>();
  const { circle, person, letter, badge, camera } = sizes[size];

  const avatar = (
    <View className={cn("items-center justify-center rounded-full bg-white", circle, className)}>
      {src && src !== broken ? (
        <Image
          source={src}
          alt={alt ?? ""}
          contentFit="cover"
          onError={() => setBroken(src)}
          className="size-full rounded-full"
        />
      ) : fallback ? (
        <View
          className={cn(
            "size-full items-center justify-center rounded-full",
            fallbackBgClassName ?? colourOf(fallback),
          )}
        >
          <ThemedText
            type={fallbackTextType}
            className={cn("text-white", fallbackTextClassName)}
            style={{ fontSize: letter }}
          >
            {getInitials(fallback, 1)}
          </ThemedText>
        </View>
      ) : (
        <View className="size-full items-center justify-center rounded-full bg-neutral-100">
          <Svg width={person} height={person} viewBox="0 0 248.349 248.349" fill="#010002">
            <Path d="M124.2 18a54 54 0 1 0 0 108 54 54 0 0 0 0-108ZM124.2 144c-58 0-98 31-98 72v14h196v-14c0-41-40-72-98-72Z" />
          </Svg>
        </View>
      )}
      {showEditButton && (
        <View
          className="absolute -bottom-0.5 -right-0.5 items-center justify-center rounded-full border border-neutral-200 bg-white shadow-sm"
          style={{ width: badge, height: badge }}
        >
          <Camera width={camera} height={camera} className="text-neutral-500" />
        </View>
      )}
    </View>
  );

  if (!editable || !onEdit) return avatar;
  return (
    <Pressable
      role="button"
      aria-label={t("controls.changePhoto")}
      onPress={onEdit}
      className="rounded-full active:opacity-80"
    >
      {avatar}
    </Pressable>
  );
}
