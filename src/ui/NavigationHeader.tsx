import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { CloseButton } from "./CloseButton";
import { GoBackButton } from "./GoBackButton";

interface NavigationHeaderProps {
  /** A back button stands before the screen's own items, a close button after them. */
  type?: "close" | "back" | undefined;
  children?: ReactNode;
  className?: string | undefined;
  onPress?: (() => void) | undefined;
}

export function NavigationHeader({
  type = "close",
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
      {children}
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
