import { clsx } from "clsx";
import { View } from "react-native";
import { type PropsOf } from "./props";

// The names are written out, because Tailwind compiles only class names that appear literally.
const gaps = [
  "gap-0",
  "gap-1",
  "gap-2",
  "gap-3",
  "gap-4",
  "gap-5",
  "gap-6",
  "gap-7",
  "gap-8",
] as const;

export interface StackProps extends PropsOf<typeof View> {
  /** The gap between children, in units of 4 points. */
  space?: 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | undefined;
  reversed?: boolean | undefined;
}

export function Stack({
  direction,
  space,
  className,
  ...props
}: Omit<StackProps, "reversed"> & { direction: string }) {
  return (
    <View className={clsx(direction, space !== undefined && gaps[space], className)} {...props} />
  );
}
