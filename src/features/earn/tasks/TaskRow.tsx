import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Button } from "@/ui/Button";
import { ArrowRightBold } from "@/ui/icons/arrowRightBold";
import { Image } from "@/ui/Image";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

interface TaskRowProps {
  icon: string | undefined;
  iconSize: number;
  title: string;
  reward: ReactNode;
  description: string;
  /** Stands at the right end. */
  action: ReactNode;
  /** The last row has no rule under it. */
  isLast: boolean;
}

export function TaskRow({
  icon,
  iconSize,
  title,
  reward,
  description,
  action,
  isLast,
}: TaskRowProps) {
  return (
    <View className={cn("flex-row gap-3 py-4", !isLast && "border-b border-neutral-200")}>
      <View style={{ width: iconSize, height: iconSize }}>
        <Image source={icon} className="size-full" />
      </View>
      <View className="flex-1 items-start gap-2">
        <ThemedText type="Heading/XSM/Semi-bold" className="text-neutral-900">
          {title}
        </ThemedText>
        {reward}
        <ThemedText type="Body/XSM/Regular" className="leading-4 text-neutral-600">
          {description}
        </ThemedText>
      </View>
      <View className="w-10 items-center justify-center">{action}</View>
    </View>
  );
}

interface TaskButtonProps {
  label: string;
  onPress: () => void;
  isPending?: boolean | undefined;
}

export function TaskButton({ label, onPress, isPending = false }: TaskButtonProps) {
  return (
    <Button
      size="icon"
      aria-label={label}
      aria-busy={isPending}
      disabled={isPending}
      hitSlop={6}
      onPress={() => onPress()}
      className={cn("w-10 rounded-lg bg-neutral-900 px-0", isPending && "opacity-60")}
    >
      {isPending ? <Text>···</Text> : <ArrowRightBold className="size-4 text-white" />}
    </Button>
  );
}
