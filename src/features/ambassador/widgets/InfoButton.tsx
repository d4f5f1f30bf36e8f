import { IcInfo } from "@/ui/icons/icInfo";
import { Pressable } from "@/ui/Pressable";

/** Stands beside a title and opens its explanation. */
export function InfoButton({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      hitSlop={8}
      onPress={() => onPress()}
      className="size-8 items-center justify-center active:opacity-60"
    >
      <IcInfo className="size-5 text-neutral-700" />
    </Pressable>
  );
}
