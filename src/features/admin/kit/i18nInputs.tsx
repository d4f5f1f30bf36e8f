import { View } from "react-native";
import { cn } from "@/core/classNames";
import type { LocalizedName } from "@/features/fridaydraw/model";
import { ThemedText } from "@/ui/ThemedText";
import { Field, TextField } from "./fields";
import { Columns } from "./layout";

const languages = [
  { key: "en", tag: "EN", caption: "EN", name: "English" },
  { key: "zh", tag: "ZH", caption: "简中", name: "简体中文" },
  { key: "zh-TW", tag: "TW", caption: "繁中", name: "繁體中文" },
] as const;

interface I18nProps<Texts> {
  label: string;
  value: Texts;
  onChange: (value: Texts) => void;
  editable?: boolean;
}

/** A short name in three languages, side by side. */
export function I18nNameGroup<Texts extends LocalizedName>({
  label,
  hideLabel,
  value,
  onChange,
  editable = true,
}: I18nProps<Texts> & { hideLabel?: boolean }) {
  return (
    <Field label={label} hideLabel={hideLabel}>
      <Columns>
        {languages.map(({ key, caption, name }) => (
          <TextField
            key={key}
            label={caption}
            aria-label={`${label} (${caption})`}
            placeholder={name}
            className="px-1.5"
            value={value[key] ?? ""}
            editable={editable}
            onChangeText={(text) => onChange({ ...value, [key]: text })}
          />
        ))}
      </Columns>
    </Field>
  );
}

/** A text in three languages, one row each. English is required; an emptied translation is removed. */
export function I18nTextInput<Texts extends LocalizedName>({
  label,
  value,
  onChange,
  editable = true,
  multiline = false,
  placeholder,
}: I18nProps<Texts> & { multiline?: boolean; placeholder?: string }) {
  function change(key: keyof LocalizedName, text: string) {
    const next = { ...value, [key]: text };
    if (!text && key !== "en") delete next[key];
    onChange(next);
  }

  return (
    <Field label={label}>
      {languages.map(({ key, tag }) => (
        <View key={key} className="flex-row items-start gap-2 pb-1">
          <View
            className={cn(
              "h-12 w-10 items-center justify-center rounded-md",
              key === "en" ? "bg-neutral-900" : "bg-neutral-200",
            )}
          >
            <ThemedText
              type="Body/XSM/Semi-bold"
              className={key === "en" ? "text-white" : "text-neutral-700"}
            >
              {tag}
            </ThemedText>
          </View>
          <View className="flex-1">
            <TextField
              hideLabel
              label={`${label} (${tag})`}
              placeholder={placeholder ?? `${label} (${tag}${key === "en" ? " *" : ""})`}
              autoCapitalize="sentences"
              value={value[key] ?? ""}
              multiline={multiline}
              editable={editable}
              onChangeText={(text) => change(key, text)}
            />
          </View>
        </View>
      ))}
    </Field>
  );
}
