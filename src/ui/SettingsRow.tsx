import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Icons, type IconName } from "./icons";
import { ThemedText, type ThemedTextType } from "./ThemedText";

export interface SettingsRowProps {
  icon?: IconName | undefined;
  title: string;
  subtitle?: string | undefined;
  /** The last row of a group has no divider under it. */
  isLast?: boolean | undefined;
}

interface LabelProps extends SettingsRowProps {
  iconClassName: string;
  titleType?: ThemedTextType | undefined;
}

/** The left part of every settings row. */
export function SettingsLabel({
  icon,
  iconClassName,
  title,
  titleType = "Body/SM/Semi-bold",
  subtitle,
}: LabelProps) {
  const Icon = icon && Icons[icon];
  return (
    <>
      {Icon && (
        <View className="size-8 items-center justify-center">
          <Icon className={cn("text-neutral-600", iconClassName)} />
        </View>
      )}
      <View className="flex-1 gap-1 py-2">
        <ThemedText type={titleType} className="text-neutral-900">
          {title}
        </ThemedText>
        {!!subtitle && (
          <ThemedText type="Body/SM/Regular" className="text-neutral-600">
            {subtitle}
          </ThemedText>
        )}
      </View>
    </>
  );
}

/** The divider is indented past the icon column. */
export function SettingsDivider({ className }: { className?: string }) {
  return <View className={cn("ml-11 h-px", className)} />;
}
