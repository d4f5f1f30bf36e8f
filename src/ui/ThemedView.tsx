import { View } from "react-native";
import { cn } from "@/core/classNames";
import { type PropsOf } from "./props";

/** Fills the screen with the theme's background colour. */
export function ThemedView({ className, ...props }: PropsOf<typeof View>) {
  return <View className={cn("flex-1 bg-background", className)} {...props} />;
}
