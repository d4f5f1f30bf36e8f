import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Check } from "./icons/check";
import { Pressable } from "./Pressable";
import { type PropsOf } from "./props";

interface CheckboxProps extends Omit<PropsOf<typeof Pressable>, "disabled"> {
  checked: boolean;
  onCheckedChange: (checked: boolean) => void;
  disabled?: boolean | undefined;
  checkedClassName?: string | undefined;
  indicatorClassName?: string | undefined;
  iconClassName?: string | undefined;
}

export function Checkbox({
  checked,
  onCheckedChange,
  disabled = false,
  className,
  checkedClassName,
  indicatorClassName,
  iconClassName,
  ...props
}: CheckboxProps) {
  return (
    <Pressable
      role="checkbox"
      aria-checked={checked}
      disabled={disabled}
      hitSlop={24}
      debounceDelay={0}
      onPress={() => onCheckedChange(!checked)}
      className={cn(
        "size-4 shrink-0 overflow-hidden rounded border border-input bg-neutral-100 shadow-sm shadow-black/5",
        checked && cn("border-primary", checkedClassName),
        disabled && "opacity-50",
        className,
      )}
      {...props}
    >
      {checked && (
        <View className={cn("flex-1 items-center justify-center bg-primary", indicatorClassName)}>
          <Check strokeWidth={3.5} className={cn("size-4 text-background", iconClassName)} />
        </View>
      )}
    </Pressable>
  );
}
