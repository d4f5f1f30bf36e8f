import { type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { type IconComponent } from "./icons/icon";
import { LoaderButton } from "./LoaderButton";
import { Text } from "./Text";
import { ThemedText } from "./ThemedText";

interface EmptyStateProps {
  icon?: IconComponent | undefined;
  /** Replaces the icon. */
  illustration?: ReactNode;
  title: string;
  message?: string | undefined;
  action?: { label: string; onPress: () => void; loading?: boolean | undefined } | undefined;
  className?: string | undefined;
}

/** Shown where a list or a screen has no content. It centres itself in the space that is left. */
export function EmptyState({
  icon: Icon,
  illustration,
  title,
  message,
  action,
  className,
}: EmptyStateProps) {
  return (
    <View className={cn("grow items-center justify-center gap-4 px-6 py-10", className)}>
      {illustration ??
        (Icon && (
          <View className="size-16 items-center justify-center rounded-full bg-neutral-100">
            <Icon className="size-7 text-neutral-600" />
          </View>
        ))}
      <View className="max-w-80 gap-1">
        <ThemedText type="Body/MD/Semi-bold" className="text-center text-neutral-900">
          {title}
        </ThemedText>
        {!!message && (
          <ThemedText type="Body/SM/Regular" className="text-center leading-5 text-neutral-700">
            {message}
          </ThemedText>
        )}
      </View>
      {action && (
        <LoaderButton
          variant="secondary"
          className="rounded-full px-6"
          loading={action.loading}
          showChildrenOnLoading
          onPress={() => action.onPress()}
        >
          <Text>{action.label}</Text>
        </LoaderButton>
      )}
    </View>
  );
}
