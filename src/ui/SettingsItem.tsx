import { type ReactNode } from "react";
import { cn } from "@/core/classNames";
import { SettingRight } from "./icons/settingRight";
import { Pressable } from "./Pressable";
import { SettingsDivider, SettingsLabel, type SettingsRowProps } from "./SettingsRow";
import { ThemedText } from "./ThemedText";

interface SettingsItemProps extends SettingsRowProps {
  value?: string | undefined;
  rightComponent?: ReactNode;
  /** Without it the row is dimmed and cannot be pressed. */
  onPress?: (() => void) | undefined;
  showChevron?: boolean | undefined;
  disabled?: boolean | undefined;
  className?: string | undefined;
}

/** A settings row that opens another screen or runs an action. */
export function SettingsItem({
  value,
  rightComponent,
  onPress,
  showChevron = true,
  disabled = false,
  isLast = false,
  className,
  ...label
}: SettingsItemProps) {
  const isPressable = onPress !== undefined && !disabled;
  return (
    <>
      <Pressable
        role="button"
        disabled={!isPressable}
        onPress={onPress}
        className={cn(
          "min-h-12 flex-row items-center gap-2 px-4 active:bg-neutral-100 web:-outline-offset-2",
          !isPressable && "opacity-50",
          className,
        )}
      >
        <SettingsLabel iconClassName="size-4" {...label} />
        {!!value && (
          <ThemedText
            type="Body/XSM/Regular"
            className="max-w-[50%] py-2 text-right text-neutral-600"
          >
            {value}
          </ThemedText>
        )}
        {rightComponent}
        {isPressable && showChevron && <SettingRight className="size-4 text-neutral-900" />}
      </Pressable>
      {!isLast && <SettingsDivider />}
    </>
  );
}
