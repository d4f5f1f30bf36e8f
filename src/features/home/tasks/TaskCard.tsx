import { View } from "react-native";
import { cn } from "@/core/classNames";
import type { TaskConfig } from "@/core/tasks/taskConfig";
import { Button } from "@/ui/Button";
import { Star1 } from "@/ui/icons/star1";
import { Image } from "@/ui/Image";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";
import { PointsPill } from "./PointsPill";

interface TaskCardProps {
  item: TaskConfig;
  onActionPress?: () => void;
  className?: string;
  isPending?: boolean;
}

/** One task as a page of a carousel. */
export function TaskCard({ item, onActionPress, className, isPending = false }: TaskCardProps) {
  const { illustration, icon } = item.media;
  const picture = illustration || icon;
  const isCompleted = item.status?.completed ?? false;
  const idleLabel = isCompleted ? "Completed" : item.action?.buttonText || "Start Task";
  return (
    <View
      className={cn(
        "mx-4 h-60 justify-between rounded-2xl border border-neutral-200 bg-white p-4",
        className,
      )}
    >
      <View className="flex-row gap-3">
        <View className="flex-1 items-start gap-2">
          <ThemedText type="Heading/SM/Semi-bold" numberOfLines={2} className="text-neutral-900">
            {item.title}
          </ThemedText>
          <PointsPill label={`+${item.reward.points} points`} />
          <ThemedText type="Body/SM/Regular" numberOfLines={3} className="text-neutral-700">
            {item.description}
          </ThemedText>
        </View>
        {picture ? (
          <Image
            source={picture}
            contentFit={illustration ? "cover" : "contain"}
            className="size-28 rounded-2xl"
          />
        ) : (
          <View className="size-28 items-center justify-center rounded-2xl bg-neutral-100">
            <Star1 className="size-12 text-neutral-500" />
          </View>
        )}
      </View>
      <Button size="sm" disabled={isPending || isCompleted} onPress={() => onActionPress?.()}>
        <Text className="text-sm">{isPending ? "Processing..." : idleLabel}</Text>
      </Button>
    </View>
  );
}
