import { View } from "react-native";
import { cn } from "@/core/classNames";
import { type PropsOf } from "./props";

export function Badge({ className, ...props }: PropsOf<typeof View>) {
  return (
    <View
      className={cn(
        "flex-row items-center justify-center gap-1 rounded-full bg-neutral-900 px-2 py-1",
        className,
      )}
      {...props}
    />
  );
}
