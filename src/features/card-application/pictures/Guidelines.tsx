import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { CheckCircleFill } from "@/ui/icons/checkCircleFill";
import { RemoveCircle } from "@/ui/icons/removeCircle";
import { ThemedText } from "@/ui/ThemedText";

interface GuidelinesProps {
  illustration: ReactNode;
  heading: string;
  children: ReactNode;
}

/** What a good picture looks like. */
export const Guidelines = ({ illustration, heading, children }: GuidelinesProps) => (
  <>
    <View className="items-center rounded-2xl bg-neutral-100 py-6">{illustration}</View>
    <View className="gap-4">
      <ThemedText type="Body/MD/Semi-bold" className="leading-6 text-neutral-900">
        {heading}
      </ThemedText>
      {children}
    </View>
  </>
);

/** Lines behind a green or a red mark. Several lines get bullets. */
export function Guideline({
  lines,
  prohibited = false,
}: {
  lines: string[];
  prohibited?: boolean;
}) {
  const Mark = prohibited ? RemoveCircle : CheckCircleFill;
  return (
    <View className="flex-row gap-3">
      <Mark className={cn("size-6", prohibited ? "text-error-500" : "text-success-500")} />
      <View className="flex-1 gap-1">
        {lines.map((line) => (
          <View key={line} className="flex-row gap-2">
            {lines.length > 1 && <View className="mt-2.5 size-1 rounded-full bg-neutral-700" />}
            <ThemedText className="flex-1 leading-6 text-neutral-700">{line}</ThemedText>
          </View>
        ))}
      </View>
    </View>
  );
}
