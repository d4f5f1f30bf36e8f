import { useId, type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Button } from "@/ui/Button";
import { LabelId } from "@/ui/Field";
import { ChevronDown } from "@/ui/icons/chevronDown";
import { IcPlus } from "@/ui/icons/icPlus";
import { Input } from "@/ui/Input";
import { Pressable } from "@/ui/Pressable";
import type { PropsOf } from "@/ui/props";
import { Text } from "@/ui/Text";
import { ThemedText } from "@/ui/ThemedText";

interface FieldProps {
  /** Also the control's accessible name. */
  label: string;
  hideLabel?: boolean | undefined;
  /** At the right end of the label's line. */
  right?: ReactNode;
}

export function Field({ label, hideLabel, right, children }: FieldProps & { children: ReactNode }) {
  const id = useId();
  return (
    <View className="gap-1">
      {!hideLabel && (
        <View className="flex-row items-center justify-between gap-2">
          <ThemedText nativeID={id} type="Body/XSM/Semi-bold" className="shrink text-neutral-700">
            {label}
          </ThemedText>
          {right}
        </View>
      )}
      <LabelId value={hideLabel ? undefined : id}>{children}</LabelId>
    </View>
  );
}

export interface TextFieldProps extends FieldProps, PropsOf<typeof Input> {
  /** Stands beside the input. */
  accessory?: ReactNode;
}

/** Empties a field once its text has been sent, unless something else has been typed since. */
export const emptyIfStill = (sent: string) => (text: string) => (text === sent ? "" : text);

/** Nothing is capitalised or corrected by default, because most values are ids, links or figures. */
export function TextField({ label, hideLabel, right, accessory, ...input }: TextFieldProps) {
  return (
    <Field label={label} hideLabel={hideLabel} right={right}>
      <View className="flex-row items-center gap-2">
        <Input
          aria-label={label}
          autoCapitalize="none"
          autoCorrect={false}
          textAlignVertical={input.multiline ? "top" : "center"}
          {...input}
          className={cn("min-w-0 flex-1 px-3", input.multiline && "h-24 py-3", input.className)}
        />
        {accessory}
      </View>
    </Field>
  );
}

export interface SelectFieldProps extends FieldProps {
  value: string;
  /** Draws the value like a placeholder. */
  isEmpty?: boolean | undefined;
  /** A word in place of the chevron; an empty text shows neither. */
  hint?: string | undefined;
  editable?: boolean | undefined;
  onPress: () => void;
}

/** A field whose value is chosen in a sheet or a picker. */
export function SelectField({
  value,
  isEmpty,
  hint,
  editable = true,
  onPress,
  ...field
}: SelectFieldProps) {
  return (
    <Field {...field}>
      <Pressable
        role="button"
        aria-label={`${field.label}: ${value}`}
        disabled={!editable}
        onPress={onPress}
        className={cn(
          "h-12 flex-row items-center gap-1 rounded-md border border-input bg-background px-3 active:opacity-70",
          !editable && "opacity-50",
        )}
      >
        <ThemedText
          type="Body/SM/Regular"
          numberOfLines={1}
          className={cn("flex-1", isEmpty ? "text-neutral-600" : "text-neutral-900")}
        >
          {value}
        </ThemedText>
        {editable && hint === undefined && <ChevronDown className="size-4 text-neutral-700" />}
        {editable && !!hint && (
          <ThemedText type="Body/XSM/Semi-bold" className="text-primary-500">
            {hint}
          </ThemedText>
        )}
      </Pressable>
    </Field>
  );
}

interface SegmentsProps<Value extends string> {
  label: string;
  /** The text of each value, in the order shown. */
  options: Record<Value, string>;
  value: Value;
  onChange: (value: Value) => void;
  editable?: boolean | undefined;
}

export function Segments<Value extends string>({
  label,
  options,
  value,
  onChange,
  editable = true,
}: SegmentsProps<Value>) {
  return (
    <View
      role="radiogroup"
      aria-label={label}
      className={cn("flex-row rounded-md bg-neutral-200 p-0.5", !editable && "opacity-50")}
    >
      {(Object.keys(options) as Value[]).map((option) => (
        <Pressable
          key={option}
          role="radio"
          aria-checked={option === value}
          disabled={!editable}
          onPress={() => onChange(option)}
          className={cn(
            "h-11 grow items-center justify-center rounded-md px-2",
            option === value ? "bg-neutral-900" : "bg-transparent",
          )}
        >
          <ThemedText
            type="Body/XSM/Semi-bold"
            className={option === value ? "text-white" : "text-neutral-700"}
          >
            {options[option]}
          </ThemedText>
        </Pressable>
      ))}
    </View>
  );
}

/** The dashed button at the end of an editable list. */
export function AddButton({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Button variant="outline" className="border-dashed border-neutral-400" onPress={onPress}>
      <IcPlus className="size-4" />
      <Text>{label}</Text>
    </Button>
  );
}
