import { View } from "react-native";
import { cn } from "@/core/classNames";
import { Check } from "@/ui/icons/check";
import { Pressable } from "@/ui/Pressable";

interface SelectionCircleProps {
  label: string;
  isSelected: boolean;
  onPress: () => void;
}

export const SelectionCircle = ({ label, isSelected, onPress }: SelectionCircleProps) => (
  <Pressable
    role="checkbox"
    aria-label={label}
    aria-checked={isSelected}
    onPress={onPress}
    className="size-11 items-center justify-center"
  >
    <View
      className={cn(
        "size-6 items-center justify-center rounded-full border-2",
        isSelected ? "border-neutral-900 bg-neutral-900" : "border-neutral-400 bg-white",
      )}
    >
      {isSelected && <Check className="size-4 text-white" />}
    </View>
  </Pressable>
);
