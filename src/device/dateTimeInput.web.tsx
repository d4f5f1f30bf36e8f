import { type DateTimeInputProps } from "./dateTimeInput";
import { fromWallClock, toWallClock } from "./wallClock";

export const openDateTimeDialogs = undefined;

/** The browser's own input. It knows no time zones, so it is given the zone's wall-clock time. */
export function DateTimeInput({
  mode,
  value,
  timeZone,
  minimumDate,
  maximumDate,
  label,
  locale,
  onChange,
}: DateTimeInputProps) {
  const dayOnly = mode === "date";
  const text = (date: Date | undefined) =>
    date && toWallClock(date, timeZone).slice(0, dayOnly ? 10 : undefined);
  return (
    <input
      type={dayOnly ? "date" : "datetime-local"}
      aria-label={label}
      lang={locale}
      required
      defaultValue={text(value)}
      min={text(minimumDate)}
      max={text(maximumDate)}
      onChange={({ target }) => {
        // Noon exists on every day in every zone, which midnight doesn't.
        const typed = dayOnly ? `${target.value}T12:00` : target.value;
        onChange(target.validity.valid ? fromWallClock(typed, timeZone) : null);
      }}
      style={{
        boxSizing: "border-box",
        width: "100%",
        height: 56,
        padding: "0 16px",
        border: "1px solid #dee2e6",
        borderRadius: 12,
        font: "16px Inter_400Regular",
        color: "#212529",
      }}
    />
  );
}
