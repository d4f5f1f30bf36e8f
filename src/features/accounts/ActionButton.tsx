import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Icons, type IconName } from "@/ui/icons";
import { RoundButton } from "@/ui/RoundButton";
import { ThemedText } from "@/ui/ThemedText";

export interface ActionButtonProps {
  icon: IconName;
  label: string;
  onPress: () => void;
  isDark?: boolean | undefined;
  iconClassName?: string | undefined;
  /** A red dot, for something that the user hasn't seen yet. */
  showBadge?: boolean | undefined;
  disabled?: boolean | undefined;
}

/** One of the round buttons under an account's balance. Those of a row share its width. */
export function ActionButton({
  icon,
  label,
  onPress,
  isDark = true,
  iconClassName,
  showBadge = false,
  disabled = false,
}: ActionButtonProps) {
  const Icon = Icons[icon];
  const iconColour = isDark ? "text-white" : "text-neutral-900";
  return (
    <View className="flex-1 items-center gap-2">
      <RoundButton
        aria-label={label}
        onPress={onPress}
        disabled={disabled}
        className={isDark ? "bg-neutral-900" : "bg-neutral-200"}
      >
        <Icon
          strokeWidth={2.25}
          className={cn("size-4", disabled ? "text-neutral-400" : iconColour, iconClassName)}
        />
        {showBadge && (
          <View
            testID="action-badge"
            className="absolute right-0 top-0 size-3.5 rounded-full border-2 border-white bg-error-500"
          />
        )}
      </RoundButton>
      <ThemedText
        aria-hidden
        type="Body/XSM/Regular"
        maxFontSizeMultiplier={1.3}
        className="text-center text-neutral-900"
      >
        {label}
      </ThemedText>
    </View>
  );
}
