import { Pressable } from "@/ui/Pressable";
import type { IconComponent } from "@/ui/icons/icon";

interface IconButtonProps {
  icon: IconComponent;
  label: string;
  size?: number;
  onPress: () => void;
}

/** A bare icon with a 44-point touch target, which doesn't make its row any higher. */
export function IconButton({ icon: Icon, label, size = 16, onPress }: IconButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      className="-my-3 size-11 items-center justify-center rounded-full active:opacity-60"
    >
      <Icon width={size} height={size} className="text-neutral-700" />
    </Pressable>
  );
}
