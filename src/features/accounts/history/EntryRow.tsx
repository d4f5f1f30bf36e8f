import { View } from "react-native";
import { cn } from "@/core/classNames";
import { formatRelativeDateTime } from "@/i18n/dates";
import type { IconComponent } from "@/ui/icons/icon";
import { ThemedText } from "@/ui/ThemedText";
import { useLocalDay } from "@/ui/useLocalDay";

interface EntryRowProps {
  icon: IconComponent;
  /** Points draw their icon larger than money does. */
  largeIcon?: boolean | undefined;
  title: string;
  time: string | null | undefined;
  amount: string;
  amountNote?: string | null | undefined;
  isIncoming: boolean;
}

const figures = { fontVariant: ["tabular-nums" as const] };

/** One line of an account's history: what happened, when, and for how much. */
export function EntryRow({
  icon: Icon,
  largeIcon = false,
  title,
  time,
  amount,
  amountNote,
  isIncoming,
}: EntryRowProps) {
  useLocalDay();
  return (
    <View className="flex-row items-center gap-3 py-3">
      <View
        className={cn(
          "items-center justify-center rounded-full bg-neutral-200",
          largeIcon ? "size-10" : "size-8",
        )}
      >
        <Icon className={largeIcon ? "size-5 text-neutral-500" : "size-4 text-neutral-700"} />
      </View>
      <View className="flex-1 gap-0.5">
        {/* On a narrow phone a long amount moves under the title, because neither may be cut. */}
        <View className="flex-row flex-wrap justify-end gap-x-2 gap-y-0.5">
          <ThemedText
            type="Body/SM/Semi-bold"
            numberOfLines={2}
            className="grow basis-24 text-neutral-900"
          >
            {title}
          </ThemedText>
          <ThemedText
            type="Body/SM/Semi-bold"
            style={figures}
            className={isIncoming ? "text-success-700" : "text-neutral-900"}
          >
            {amount}
          </ThemedText>
        </View>
        <View className="flex-row gap-2">
          {!!time && (
            <ThemedText type="Body/XSM/Regular" className="flex-1 text-neutral-700">
              {formatRelativeDateTime(time)}
            </ThemedText>
          )}
          {!!amountNote && (
            <ThemedText type="Body/XSM/Regular" style={figures} className="text-neutral-700">
              {amountNote}
            </ThemedText>
          )}
        </View>
      </View>
    </View>
  );
}
