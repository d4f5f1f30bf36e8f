import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { ThemedText, type ThemedTextType } from "@/ui/ThemedText";
import { Note } from "./layout";

interface FigureProps {
  label: string;
  value: ReactNode;
  /** A small line under the value. */
  note?: string;
  type?: ThemedTextType;
  /** The value's text colour, as a class. */
  color?: string | false;
  className?: string;
}

/** A small label over its value. */
export function Figure({
  label,
  value,
  note,
  type = "Body/SM/Semi-bold",
  color,
  className,
}: FigureProps) {
  return (
    <View className={cn("gap-0.5", className)}>
      <Note>{label}</Note>
      <ThemedText type={type} className={color || "text-neutral-900"}>
        {value}
      </ThemedText>
      {!!note && <Note className="text-neutral-600">{note}</Note>}
    </View>
  );
}
