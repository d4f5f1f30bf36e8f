import { View } from "react-native";
import { cn } from "@/core/classNames";
import { useTranslation } from "@/i18n/i18n";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";
import type { RangeMode } from "./series";

const modes: RangeMode[] = ["total", "monthly"];

interface RangeSwitchProps {
  value: RangeMode;
  onChange: (mode: RangeMode) => void;
}

export function RangeSwitch({ value, onChange }: RangeSwitchProps) {
  const { t } = useTranslation("growth.assetAnalysis");
  return (
    <View role="radiogroup" className="flex-row rounded-full bg-neutral-200 p-0.5">
      {modes.map((mode) => (
        <Pressable
          key={mode}
          role="radio"
          aria-checked={mode === value}
          hitSlop={{ top: 8, bottom: 8 }}
          onPress={() => onChange(mode)}
          className={cn("h-7 justify-center rounded-full px-3", mode === value && "bg-white")}
        >
          <ThemedText
            type="Body/XSM/Semi-bold"
            maxFontSizeMultiplier={1.3}
            className={mode === value ? "text-neutral-900" : "text-neutral-700"}
          >
            {t(mode)}
          </ThemedText>
        </Pressable>
      ))}
    </View>
  );
}
