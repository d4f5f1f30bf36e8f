import { cn } from "@/core/classNames";
import { IcInfo } from "./icons/icInfo";
import { Pressable } from "./Pressable";

interface InfoButtonProps {
  label: string;
  onPress: () => void;
  iconClassName?: string;
}

/** Stands beside a title and opens its explanation. */
export function InfoButton({ label, onPress, iconClassName }: InfoButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      hitSlop={8}
      onPress={() => onPress()}
      className="size-8 items-center justify-center rounded-full active:opacity-60"
    >
      <IcInfo className={cn("size-5 text-neutral-700", iconClassName)} />
    </Pressable>
  );
}
