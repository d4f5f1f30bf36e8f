import { View } from "react-native";
import { Checkbox } from "./Checkbox";
import { Pressable } from "./Pressable";
import { ThemedText } from "./ThemedText";

interface TickProps {
  label: string;
  checked: boolean;
  onToggle: () => void;
}

/** A checkbox that is large and dark enough to be the main control of its line. */
export const Tick = ({ label, checked, onToggle }: TickProps) => (
  <Checkbox
    aria-label={label}
    checked={checked}
    onCheckedChange={onToggle}
    // With the default reach, the boxes of neighbouring lines would overlap.
    hitSlop={10}
    className="size-6 rounded-md border-neutral-500 bg-white"
  />
);

/** A checkbox whose text can be pressed too. */
export const TickLine = (props: TickProps) => (
  <View className="flex-row items-center gap-3">
    <Tick {...props} />
    <Pressable
      aria-hidden
      tabIndex={-1}
      debounceDelay={0}
      onPress={props.onToggle}
      className="min-h-11 flex-1 justify-center"
    >
      <ThemedText type="Body/SM/Regular" className="leading-5">
        {props.label}
      </ThemedText>
    </Pressable>
  </View>
);
