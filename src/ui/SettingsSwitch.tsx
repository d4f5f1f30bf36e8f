import { View } from "react-native";
import { cn } from "@/core/classNames";
import { SwitchDrawing } from "@/device/switchDrawing";
import { Pressable } from "./Pressable";
import { SettingsDivider, SettingsLabel, type SettingsRowProps } from "./SettingsRow";

interface SettingsSwitchProps extends SettingsRowProps {
  value: boolean;
  /** Receives the requested value. The switch changes only when `value` does. */
  onValueChange: (value: boolean) => void;
  disabled?: boolean | undefined;
}

const colors = { false: "#ced4da", true: "#212529" };

export function SettingsSwitch({
  value,
  onValueChange,
  disabled = false,
  isLast = false,
  ...label
}: SettingsSwitchProps) {
  return (
    <>
      <View className={cn("min-h-12 flex-row items-center gap-2 px-4", disabled && "opacity-50")}>
        <SettingsLabel iconClassName="size-5" {...label} />
        <Pressable
          role="switch"
          aria-checked={value}
          aria-label={label.title}
          disabled={disabled}
          hitSlop={8}
          className="rounded-full"
          onPress={() => onValueChange(!value)}
        >
          <View pointerEvents="none" aria-hidden>
            <SwitchDrawing value={value} colors={colors} />
          </View>
        </Pressable>
      </View>
      {!isLast && <SettingsDivider className="bg-neutral-100" />}
    </>
  );
}
