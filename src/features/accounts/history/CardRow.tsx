import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";

export interface CardRowPosition {
  isFirst: boolean;
  isLast: boolean;
}

/** A slice of a rounded card. A virtualised list has no element around its rows that could draw one. */
export function CardRow({ isFirst, isLast, children }: CardRowPosition & { children: ReactNode }) {
  return (
    <View
      className={cn("bg-neutral-100 px-4", isFirst && "rounded-t-2xl", isLast && "rounded-b-2xl")}
    >
      {children}
      <View className={cn("h-px", !isLast && "bg-neutral-200")} />
    </View>
  );
}
