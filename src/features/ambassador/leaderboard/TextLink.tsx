import { cn } from "@/core/classNames";
import { Pressable } from "@/ui/Pressable";
import { ThemedText } from "@/ui/ThemedText";

interface TextLinkProps {
  label: string;
  onPress: () => void;
  textClassName?: string;
}

export const TextLink = ({ label, onPress, textClassName }: TextLinkProps) => (
  <Pressable role="button" hitSlop={14} onPress={() => onPress()} className="active:opacity-60">
    <ThemedText type="Body/SM/Regular" className={cn("text-neutral-700 underline", textClassName)}>
      {label}
    </ThemedText>
  </Pressable>
);
