import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Avatar, avatarCircle, type AvatarProps, type AvatarSize } from "./Avatar";
import { ThemedText } from "./ThemedText";

interface AvatarGroupProps {
  avatars: Pick<AvatarProps, "src" | "fallback" | "alt">[];
  max?: number | undefined;
  size?: AvatarSize | undefined;
  /** For the ring around each avatar. */
  className?: string | undefined;
  overlapClassName?: string | undefined;
}

export function AvatarGroup({
  avatars,
  max = 3,
  size = "md",
  className,
  overlapClassName = "-ml-2",
}: AvatarGroupProps) {
  const shown = avatars.slice(0, max);
  const ring = "rounded-full border-2";
  return (
    <View className="flex-row">
      {shown.map((avatar, index) => (
        <View
          key={index}
          className={cn(ring, "border-neutral-200", index > 0 && overlapClassName, className)}
          style={{ zIndex: index }}
        >
          <Avatar size={size} {...avatar} />
        </View>
      ))}
      {avatars.length > max && (
        <View
          className={cn(ring, "border-white", shown.length > 0 && overlapClassName)}
          style={{ zIndex: shown.length }}
        >
          <View
            className={cn(
              "items-center justify-center rounded-full bg-neutral-100",
              avatarCircle(size),
            )}
          >
            <ThemedText type="Body/SM/Semi-bold" className="text-neutral-700">
              +{avatars.length - max}
            </ThemedText>
          </View>
        </View>
      )}
    </View>
  );
}
