import { useState } from "react";
import { formatInTimezone } from "@/features/fridaydraw/time/timezones";
import { formatRelativeDateTime } from "@/i18n/dates";
import { DateTimePicker } from "@/ui/DateTimePicker";
import { SelectField, type SelectFieldProps } from "./fields";

interface DateTimeFieldProps extends Pick<
  SelectFieldProps,
  "label" | "right" | "editable" | "hint"
> {
  /** An ISO 8601 instant. */
  value: string | null | undefined;
  onChange: (instant: string) => void;
  /** The zone in which the time is shown and picked; the device's when absent. */
  timeZone?: string | undefined;
  placeholder?: string;
  /** Where the picker starts without a value, in milliseconds from now. */
  startsIn?: number;
}

export function DateTimeField({
  value,
  onChange,
  timeZone,
  placeholder = "",
  startsIn = 0,
  hint = "",
  ...field
}: DateTimeFieldProps) {
  const [openedAt, setOpenedAt] = useState<Date>();
  const time = Date.parse(value ?? "");
  const format = (instant: string) =>
    timeZone ? formatInTimezone(instant, timeZone) : formatRelativeDateTime(instant);

  return (
    <>
      <SelectField
        {...field}
        hint={hint}
        value={value && !Number.isNaN(time) ? format(value) : value || placeholder}
        isEmpty={!value}
        onPress={() => setOpenedAt(new Date(Number.isNaN(time) ? Date.now() + startsIn : time))}
      />
      {openedAt && (
        <DateTimePicker
          open
          mode="datetime"
          title={field.label}
          value={openedAt}
          timeZone={timeZone}
          onCancel={() => setOpenedAt(undefined)}
          onConfirm={(picked) => {
            setOpenedAt(undefined);
            onChange(picked.toISOString());
          }}
        />
      )}
    </>
  );
}
