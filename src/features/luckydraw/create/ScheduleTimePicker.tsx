import { addDays } from "date-fns/addDays";
import { useImperativeHandle, useState, type Ref } from "react";
import { formatCustom } from "@/i18n/dates";
import { useTranslation } from "@/i18n/i18n";
import { ThemedText } from "@/ui/ThemedText";
import { Field } from "./controls";
import { typedDaysOf } from "./form";
import { PresetRow } from "./PresetRow";

const presets = [3, 5, 7];

export interface ScheduleTimePickerHandle {
  /**
   * Reports and returns what is typed in the Other field, which otherwise waits until it loses focus.
   * Null if the days differ from what was typed, so that nobody pays for a draw whose date they haven't seen.
   */
  commit: () => number | null | undefined;
}

interface ScheduleTimePickerProps {
  /** In days. */
  value: number | null;
  onChange: (days: number) => void;
  scheduledDate?: Date;
  ref?: Ref<ScheduleTimePickerHandle>;
}

export function ScheduleTimePicker({
  value,
  onChange,
  scheduledDate,
  ref,
}: ScheduleTimePickerProps) {
  const { t } = useTranslation("createLuckyDraw.schedule");
  const isCustom = value !== null && !presets.includes(value);
  const [text, setText] = useState(isCustom ? String(value) : "");

  function commit() {
    const days = typedDaysOf(text);
    if (days !== undefined) {
      setText(String(days));
      onChange(days);
    }
    return days === undefined || days === Number(text) ? days : null;
  }
  useImperativeHandle(ref, () => ({ commit }));

  return (
    <Field title={t("drawOpensIn")}>
      <PresetRow
        name={t("drawOpensIn")}
        presets={presets}
        labelOf={(count) => t("daysOption", { count })}
        choice={isCustom ? "other" : value}
        onPreset={(days) => {
          setText("");
          onChange(days);
        }}
        text={text}
        onChangeText={setText}
        onFocus={() => {
          if (isCustom) setText(String(value));
        }}
        onBlur={commit}
      />
      <ThemedText type="Body/SM/Regular" className="text-neutral-600">
        {t("drawStartsOn")}{" "}
        <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
          {formatCustom(scheduledDate ?? addDays(Date.now(), value ?? 0), "MMM d, h:mm a")}
        </ThemedText>
      </ThemedText>
    </Field>
  );
}
