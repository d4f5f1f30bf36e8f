import { View } from "react-native";
import { cn } from "@/core/classNames";
import { ThemedText } from "@/ui/ThemedText";

type Size = "large" | "small";

interface DigitBoxesProps {
  /** Undefined while it isn't known. */
  value: number | undefined;
  minDigits?: number;
  size?: Size;
}

/** A number in the tiles of a flip counter. */
export function DigitBoxes({ value, minDigits = 5, size = "large" }: DigitBoxesProps) {
  const digits = value === undefined ? "-".repeat(minDigits) : String(value);
  return (
    <View accessible role="img" aria-label={String(value ?? "--")} className="flex-row gap-0.5">
      {[...digits.padStart(minDigits, "0")].map((digit, place) => (
        <DigitBox key={place} digit={digit} size={size} />
      ))}
    </View>
  );
}

export function DigitBox({ digit, size = "large" }: { digit: string; size?: Size }) {
  const isLarge = size === "large";
  return (
    <View
      className={cn(
        "items-center justify-center rounded bg-neutral-900",
        isLarge ? "h-7 w-5" : "h-6 w-4",
      )}
    >
      <View className="absolute inset-x-0 top-1/2 h-px bg-neutral-700" />
      <ThemedText
        type={isLarge ? "Heading/SM/Semi-bold" : "Body/SM/Semi-bold"}
        maxFontSizeMultiplier={1}
        className="text-neutral-100"
      >
        {digit}
      </ThemedText>
    </View>
  );
}
