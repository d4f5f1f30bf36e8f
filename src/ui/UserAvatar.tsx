import { View } from "react-native";
import { cn } from "@/core/classNames";
import { getInitials } from "@/core/text";
import { ThemedText, type ThemedTextType } from "./ThemedText";

const sizes = {
  sm: { circle: "size-10", letter: "Body/SM/Semi-bold" },
  md: { circle: "size-16", letter: "Heading/XSM/Semi-bold" },
  lg: { circle: "size-24", letter: "Heading/MD/Semi-bold" },
} satisfies Record<string, { circle: string; letter: ThemedTextType }>;

interface UserAvatarProps {
  username: string;
  /** Accepted from search results but ignored: only the initial is drawn. */
  avatarUrl?: string | null | undefined;
  size?: keyof typeof sizes | undefined;
  className?: string | undefined;
}

export function UserAvatar({ username, size = "md", className }: UserAvatarProps) {
  const { circle, letter } = sizes[size];
  return (
    <View
      aria-hidden
      className={cn("items-center justify-center rounded-full bg-[#7857FA]", circle, className)}
    >
      <ThemedText type={letter} maxFontSizeMultiplier={1.2} className="text-white">
        {getInitials(username, 1)}
      </ThemedText>
    </View>
  );
}
