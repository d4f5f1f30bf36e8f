import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { CloseButton } from "./CloseButton";
import { GoBackButton } from "./GoBackButton";
import { ThemedText } from "./ThemedText";

interface NavigationHeaderProps {
  /** A back button comes before the children, a close button after them. */
  type?: "close" | "back" | undefined;
  title?: string | undefined;
  /** Actions at the right end, before a close button. */
  right?: ReactNode;
  children?: ReactNode;
  className?: string | undefined;
  onPress?: (() => void) | undefined;
}

export function NavigationHeader({
  type = "close",
  title,
  right,
  children,
  className,
  onPress,
}: NavigationHeaderProps) {
  const isBack = type === "back";
  return (
    <View
      className={cn(
        "h-14 flex-row items-center gap-4 px-4 py-2",
        !isBack && "justify-end",
        className,
      )}
    >
      {isBack && <GoBackButton onPress={onPress} />}
      {!!title && (
        <ThemedText
          role="heading"
          type="Heading/SM/Semi-bold"
          numberOfLines={1}
          className="flex-1 text-neutral-900"
        >
          {title}
        </ThemedText>
      )}
      {children}
      {right && <View className="ml-auto flex-row items-center gap-2">{right}</View>}
      {!isBack && (
        <CloseButton
          onPress={onPress}
          className="border border-neutral-300"
          iconClassName="text-neutral-600"
        />
      )}
    </View>
  );
}
