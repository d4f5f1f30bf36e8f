import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { ThemedText } from "../ThemedText";

interface TransferDetailRowProps {
  label: string;
  value: ReactNode;
  labelClassName?: string | undefined;
  valueClassName?: string | undefined;
  /** Shown before the value. */
  leftElement?: ReactNode;
  /** Shown beside the label. */
  rightElement?: ReactNode;
}

/** One detail of a transfer: a label above its value. */
export function TransferDetailRow({
  label,
  value,
  labelClassName = "text-info-700",
  valueClassName = "text-neutral-900",
  leftElement,
  rightElement,
}: TransferDetailRowProps) {
  const above = Boolean(rightElement) && "z-10";
  return (
    // The raised z-index keeps the element's tooltip above the following rows.
    <View className={cn("gap-1", above)}>
      <View className={cn("flex-row items-center gap-1", above)}>
        <ThemedText type="Body/XSM/Regular" className={cn("shrink", labelClassName)}>
          {label}
        </ThemedText>
        {rightElement}
      </View>
      <View className="flex-row items-center gap-2">
        {leftElement}
        <ThemedText type="Body/MD/Semi-bold" className={cn("min-w-0 shrink", valueClassName)}>
          {value}
        </ThemedText>
      </View>
    </View>
  );
}
