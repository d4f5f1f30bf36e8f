import { View } from "react-native";
import { cn } from "@/core/classNames";
import { ArrowRight } from "./icons/arrowRight";
import { Pressable } from "./Pressable";
import { SettingsDivider, SettingsLabel, type SettingsRowProps } from "./SettingsRow";
import { ThemedText } from "./ThemedText";

const fills = {
  red: "bg-red-600",
  blue: "bg-blue-600",
  green: "bg-green-700",
  yellow: "bg-yellow-700",
};

interface SettingsBadgeProps extends SettingsRowProps {
  badge?: string | undefined;
  badgeColor?: keyof typeof fills | undefined;
  onPress?: (() => void) | undefined;
}

export function SettingsBadge({
  badge,
  badgeColor = "red",
  onPress,
  isLast = false,
  ...label
}: SettingsBadgeProps) {
  return (
    <>
      <Pressable
        role={onPress ? "button" : "none"}
        disabled={!onPress}
        onPress={onPress}
        className="min-h-14 flex-row items-center gap-3 bg-white px-4 py-1 active:opacity-60 web:-outline-offset-2"
      >
        <SettingsLabel iconClassName="size-5" titleType="Body/MD/Regular" {...label} />
        <View className="flex-row items-center gap-2">
          {!!badge && (
            <View
              className={cn(
                "min-w-5 items-center justify-center rounded-full px-2 py-1",
                fills[badgeColor],
              )}
            >
              <ThemedText type="Body/XSM/Semi-bold" className="text-white">
                {badge}
              </ThemedText>
            </View>
          )}
          {onPress && <ArrowRight className="size-4 text-neutral-400" />}
        </View>
      </Pressable>
      {!isLast && <SettingsDivider className="bg-neutral-100" />}
    </>
  );
}
