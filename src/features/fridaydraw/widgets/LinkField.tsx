import { useState } from "react";
import { cn } from "@/core/classNames";
import { Input } from "@/ui/Input";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

interface LinkFieldProps {
  label: string;
  placeholder: string;
  value: string;
  onChangeText: (text: string) => void;
  editable: boolean;
  className?: string | undefined;
}

/** At rest it is a plain text, because a phone's text field shows the end of a long link, not its start. */
export function LinkField({ label, className, ...field }: LinkFieldProps) {
  const [isEditing, setEditing] = useState(false);
  if (field.value && !isEditing) {
    return (
      <Pressable
        role="button"
        aria-label={`${label} ${field.value}`}
        disabled={!field.editable}
        onPress={() => setEditing(true)}
        className={cn("h-12 flex-1 justify-center rounded-md border border-input px-4", className)}
      >
        <ThemedText numberOfLines={1} className="text-neutral-900">
          {field.value}
        </ThemedText>
      </Pressable>
    );
  }
  return (
    <Input
      {...field}
      aria-label={label}
      autoFocus={isEditing}
      autoCapitalize="none"
      autoCorrect={false}
      inputMode="url"
      onFocus={() => setEditing(true)}
      onBlur={() => setEditing(false)}
      className={cn("min-w-0 flex-1", className)}
    />
  );
}
