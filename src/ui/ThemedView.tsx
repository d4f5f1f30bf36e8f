import { type ComponentProps } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";

export interface ThemedViewProps extends Omit<ComponentProps<typeof View>, "className"> {
  className?: string | undefined;
}

/** Fills the screen with the theme's background colour. */
export function ThemedView({ className, ...props }: ThemedViewProps) {
  return <View className={cn("flex-1 bg-background", className)} {...props} />;
}
