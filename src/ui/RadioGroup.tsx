import * as Primitive from "@rn-primitives/radio-group";
import { createContext, useContext, type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Pressable } from "./Pressable";
import { type PropsOf } from "./props";

const SelectedValue = createContext<string | undefined>(undefined);

interface RadioGroupProps<Value extends string> extends PropsOf<typeof View> {
  value: Value | undefined;
  onValueChange: (value: Value) => void;
  disabled?: boolean | undefined;
}

export function RadioGroup<Value extends string>({
  value,
  onValueChange,
  disabled = false,
  className,
  ...props
}: RadioGroupProps<Value>) {
  return (
    <SelectedValue value={value}>
      <Primitive.Root
        asChild
        value={value}
        disabled={disabled}
        onValueChange={(next) => onValueChange(next as Value)}
      >
        <View className={cn("gap-2", className)} {...props} />
      </Primitive.Root>
    </SelectedValue>
  );
}

interface RadioGroupItemProps {
  value: string;
  disabled?: boolean | undefined;
  /** Needed only when the children contain no text. */
  "aria-label"?: string;
  className?: string | undefined;
  children?: ReactNode;
}

/** One choice. The whole row is the control, and the mark follows its children. */
export function RadioGroupItem({
  value,
  disabled = false,
  className,
  children,
  ...props
}: RadioGroupItemProps) {
  const selected = useContext(SelectedValue) === value;
  return (
    <Primitive.Item asChild value={value} disabled={disabled} {...props}>
      <Pressable
        debounceDelay={0}
        className={cn(
          "min-h-11 flex-row items-center justify-between gap-3 active:opacity-80",
          disabled && "opacity-50",
          className,
        )}
      >
        {children}
        <RadioMark selected={selected} />
      </Pressable>
    </Primitive.Item>
  );
}

/** Only the drawing: the row around it carries the role and the state. */
export function RadioMark({ selected }: { selected: boolean }) {
  return (
    <View
      className={cn(
        "size-6 items-center justify-center rounded-full border-2",
        selected ? "border-neutral-900" : "border-neutral-400",
      )}
    >
      {selected && <View className="size-3 rounded-full bg-neutral-900" />}
    </View>
  );
}
