import { View } from "react-native";
import { cn } from "@/core/classNames";
import { type PropsOf } from "./props";

interface SeparatorProps extends PropsOf<typeof View> {
  orientation?: "horizontal" | "vertical" | undefined;
  /** A decorative separator is hidden from screen readers. */
  decorative?: boolean | undefined;
}

export function Separator({
  orientation = "horizontal",
  decorative = true,
  className,
  ...props
}: SeparatorProps) {
  return (
    <View
      role={decorative ? "presentation" : "separator"}
      aria-hidden={decorative}
      className={cn(
        "shrink-0 bg-border",
        orientation === "horizontal" ? "h-px w-full" : "h-full w-px",
        className,
      )}
      {...props}
    />
  );
}
