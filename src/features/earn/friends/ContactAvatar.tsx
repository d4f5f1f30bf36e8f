import { View } from "react-native";
import { getInitials } from "@/core/text";
import { IcUser } from "@/ui/icons/icUser";
import { Image } from "@/ui/Image";
import { ThemedText } from "@/ui/ThemedText";

const sizes = {
  sm: { points: 32, letter: "Body/SM/Semi-bold" },
  md: { points: 48, letter: "Body/MD/Semi-bold" },
  lg: { points: 64, letter: "Heading/SM/Semi-bold" },
} as const;

const colors = ["#3B82F6", "#10B981", "#8B5CF6", "#F59E0B", "#EC4899", "#14B8A6", "#6366F1"];

function colorOf(id: string) {
  const sum = id.split("").reduce((total, letter) => total + letter.charCodeAt(0), 0);
  return colors[sum % colors.length];
}

interface ContactAvatarProps {
  name?: string | undefined;
  avatar?: string | undefined;
  size?: keyof typeof sizes | undefined;
  /** The same id always gets the same colour. */
  id?: string | undefined;
  maxLetters?: 1 | 2 | undefined;
}

export function ContactAvatar({
  name = "",
  avatar,
  size = "md",
  id = "0",
  maxLetters = 1,
}: ContactAvatarProps) {
  const { points, letter } = sizes[size];
  const backgroundColor = name && !avatar ? colorOf(id) : "#E9ECEF";
  return (
    <View
      aria-hidden
      className="items-center justify-center overflow-hidden rounded-full"
      style={{ width: points, height: points, backgroundColor }}
    >
      {avatar ? (
        <Image source={avatar} recyclingKey={id} contentFit="cover" className="size-full" />
      ) : name ? (
        <ThemedText type={letter} maxFontSizeMultiplier={1.2} className="text-white">
          {getInitials(name, maxLetters)}
        </ThemedText>
      ) : (
        <IcUser width={points / 2} height={points / 2} className="text-neutral-600" />
      )}
    </View>
  );
}
