import { memo, useId, type ReactNode } from "react";
import { View } from "react-native";
import { cn } from "@/core/classNames";
import { SwitchDrawing } from "@/device/switchDrawing";
import { wholeNumberOf } from "@/i18n/format";
import { useTranslation } from "@/i18n/i18n";
import { LabelId } from "@/ui/Field";
import { IcShuffle } from "@/ui/icons/icShuffle";
import { IcSplit } from "@/ui/icons/icSplit";
import { Pressable } from "@/ui/Pressable";
import { RadioGroup, RadioGroupItem } from "@/ui/RadioGroup";
import { ThemedText } from "@/ui/ThemedText";
import type { LuckyDrawSplitType, LuckyDrawType } from "../model";
import { SegmentedTabs } from "../widgets/tabs";
import { PresetRow } from "./PresetRow";

interface ControlProps<Value> {
  value: Value;
  onChange: (value: Value) => void;
}

interface FieldProps {
  title: string;
  description?: string;
  children?: ReactNode;
}

export function Field({ title, description, children }: FieldProps) {
  const id = useId();
  return (
    <View className="shrink gap-3">
      <View className="gap-1">
        <ThemedText nativeID={id} type="Body/MD/Semi-bold" className="text-neutral-900">
          {title}
        </ThemedText>
        {!!description && (
          <ThemedText type="Body/SM/Regular" className="leading-5 text-neutral-600">
            {description}
          </ThemedText>
        )}
      </View>
      <LabelId value={id}>{children}</LabelId>
    </View>
  );
}

// The controls are memoised, because their form renders again for every key of the amount.

export const DrawTypeTab = memo(function DrawTypeTab(props: ControlProps<LuckyDrawType>) {
  const { t } = useTranslation();
  return (
    <SegmentedTabs<LuckyDrawType>
      tabs={[
        ["INSTANT", t("common.instantDraw")],
        ["SCHEDULED", t("common.scheduledDraw")],
      ]}
      {...props}
    />
  );
});

const switchColors = { false: "#ced4da", true: "#212529" };

export const LimitEntriesToggle = memo(function LimitEntriesToggle({
  value,
  onChange,
}: ControlProps<boolean>) {
  const { t } = useTranslation("createLuckyDraw.limitEntries");
  return (
    <Pressable
      role="switch"
      aria-checked={value}
      aria-label={t("title")}
      debounceDelay={0}
      onPress={() => onChange(!value)}
      className="flex-row items-center justify-between gap-4"
    >
      <Field title={t("title")} description={t("desc")} />
      <View pointerEvents="none" aria-hidden>
        <SwitchDrawing value={value} colors={switchColors} />
      </View>
    </Pressable>
  );
});

export interface CountChoice {
  choice: number | "other" | null;
  /** The number in the Other field, as typed. */
  text: string;
}

export const countOf = ({ choice, text }: CountChoice) =>
  (choice === "other" ? wholeNumberOf(text) : choice) ?? 0;

export const DrawCountPicker = memo(function DrawCountPicker({
  value,
  onChange,
  disabled,
}: ControlProps<CountChoice> & { disabled: boolean }) {
  const { t } = useTranslation("createLuckyDraw");
  const setText = (text: string) => onChange({ choice: "other", text });
  return (
    <Field title={t("noOfDrawTitle")} description={t("noOfDrawDesc", { number: countOf(value) })}>
      <PresetRow
        name={t("noOfDrawTitle")}
        presets={[5, 10, 20]}
        labelOf={String}
        disabled={disabled}
        {...value}
        onPreset={(choice) => onChange({ choice, text: "" })}
        // A decimal sign stays, or the decimals after it would make the number larger.
        onChangeText={(text) => setText(text.replace(/[^\d.,]/g, ""))}
        onFocus={() => setText(value.text)}
        onBlur={() => {
          if (value.text !== "") setText(String(countOf(value) || 1));
        }}
      />
    </Field>
  );
});

export const splitIcons = { EQUAL: IcSplit, RANDOM: IcShuffle };

export const RewardsDistributionSelector = memo(function RewardsDistributionSelector({
  value,
  onChange,
}: ControlProps<LuckyDrawSplitType>) {
  const { t } = useTranslation();
  return (
    <RadioGroup
      aria-label={t("createLuckyDraw.rewardsClaim")}
      value={value}
      onValueChange={onChange}
      className="flex-row"
    >
      {(["EQUAL", "RANDOM"] as const).map((split) => {
        const Icon = splitIcons[split];
        return (
          <RadioGroupItem
            key={split}
            value={split}
            className={cn(
              "flex-1 items-start gap-0 rounded-2xl border p-3",
              split === value ? "border-neutral-900" : "border-neutral-300",
            )}
          >
            {/* The texts run on below the radio mark, which sits beside the icon. */}
            <View className="-mr-6 flex-1 gap-1">
              <Icon className="mb-1 size-6 text-neutral-900" />
              <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
                {t(`luckyDraw.splitType.${split}`)}
              </ThemedText>
              <ThemedText type="Body/XSM/Regular" className="leading-4 text-neutral-600">
                {t(`luckyDraw.splitTypeDescriptions.${split}`)}
              </ThemedText>
            </View>
          </RadioGroupItem>
        );
      })}
    </RadioGroup>
  );
});
