import { useEffect, useRef, useState } from "react";
import { DateTimeInput, openDateTimeDialogs, type DateTimeOptions } from "@/device/dateTimeInput";
import { useTranslation } from "@/i18n/i18n";
import { Button } from "./Button";
import { Sheet } from "./modal/Sheet";
import { SheetFooter } from "./modal/SheetFooter";
import { SheetLayer } from "./modal/SheetLayer";
import { Text } from "./Text";

interface PickerProps extends DateTimeOptions {
  title: string;
  /** The caller closes the picker in both callbacks. */
  onConfirm: (value: Date) => void;
  onCancel: () => void;
}

/** A modal picker for a date, or a date and a time. It starts at `value` each time it opens. */
export function DateTimePicker({ open, ...props }: PickerProps & { open: boolean }) {
  if (!open) return null;
  if (openDateTimeDialogs) return <SystemDialogs {...props} />;
  return (
    <SheetLayer onClose={props.onCancel}>
      <PickerSheet {...props} />
    </SheetLayer>
  );
}

/** Android's time dialog ignores the limits, and a picked day carries a time that may exceed them. */
function withinLimits(value: Date, { minimumDate, maximumDate }: DateTimeOptions) {
  if (minimumDate && value < minimumDate) return minimumDate;
  return maximumDate && value > maximumDate ? maximumDate : value;
}

function SystemDialogs(props: PickerProps) {
  const latest = useRef(props);
  latest.current = props;
  useEffect(() => {
    let mounted = true;
    void openDateTimeDialogs?.(latest.current).then((value) => {
      if (!mounted) return;
      if (value) latest.current.onConfirm(withinLimits(value, latest.current));
      else latest.current.onCancel();
    });
    return () => {
      mounted = false;
    };
  }, []);
  return null;
}

function PickerSheet({ title, onConfirm, onCancel, ...options }: PickerProps) {
  const { t, i18n } = useTranslation();
  const [draft, setDraft] = useState<Date | null>(() => withinLimits(options.value, options));
  return (
    <Sheet
      title={title}
      // Without this, turning a wheel would drag the whole sheet.
      options={{ enableDynamicSizing: true, enablePanDownToClose: true, dragByContent: false }}
      onClose={onCancel}
    >
      <DateTimeInput
        {...options}
        value={draft ?? options.value}
        label={title}
        locale={i18n.language}
        onChange={setDraft}
      />
      <SheetFooter>
        <Button
          size="lg"
          disabled={!draft}
          onPress={() => draft && onConfirm(withinLimits(draft, options))}
        >
          <Text>{t("common.done")}</Text>
        </Button>
      </SheetFooter>
    </Sheet>
  );
}
