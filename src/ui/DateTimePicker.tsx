import { useEffect, useRef, useState } from "react";
import { View } from "react-native";
import { DateTimeInput, openDateTimeDialogs, type DateTimeOptions } from "@/device/dateTimeInput";
import { useTranslation } from "@/i18n/i18n";
import { LoaderButton } from "./LoaderButton";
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

/** An iPhone's wheels tell their date only once they rest, which takes this long at most after a flick. */
const TURNING_MS = 3000;

function PickerSheet({ title, onConfirm, onCancel, ...options }: PickerProps) {
  const { t, i18n } = useTranslation();
  const [draft, setDraft] = useState<Date | null>(() => withinLimits(options.value, options));
  const touchedAt = useRef(0);
  const [isAwaited, setAwaited] = useState(false);

  const timeToRest = () => touchedAt.current + TURNING_MS - Date.now();
  const confirm = () => draft && onConfirm(withinLimits(draft, options));

  // "Done" takes the date at which the wheels come to rest, not the one from before they were turned.
  useEffect(() => {
    if (!isAwaited) return;
    const timer = setTimeout(confirm, timeToRest());
    return () => clearTimeout(timer);
  });

  function noteTouch() {
    touchedAt.current = Date.now();
  }

  return (
    <Sheet
      title={title}
      // Without this, turning a wheel would drag the whole sheet.
      options={{ enableDynamicSizing: true, enablePanDownToClose: true, dragByContent: false }}
      onClose={onCancel}
    >
      <View onTouchEnd={noteTouch} onTouchCancel={noteTouch}>
        <DateTimeInput
          {...options}
          value={draft ?? options.value}
          label={title}
          locale={i18n.language}
          onChange={(value) => {
            touchedAt.current = 0;
            setDraft(value);
          }}
        />
      </View>
      <SheetFooter>
        <LoaderButton
          size="lg"
          disabled={!draft}
          loading={isAwaited}
          onPress={() => (timeToRest() > 0 ? setAwaited(true) : confirm())}
        >
          <Text>{t("common.done")}</Text>
        </LoaderButton>
      </SheetFooter>
    </Sheet>
  );
}
