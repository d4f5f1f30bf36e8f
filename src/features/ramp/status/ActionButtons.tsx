import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { ThemedText } from "@/ui/ThemedText";

export interface Action {
  label: string;
  onPress: () => void;
}

interface ActionButtonsProps {
  primary?: Action | undefined;
  secondary?: Action | undefined;
}

/** A dark button over a light one, for a screen's `bottomAction`. */
export function ActionButtons({ primary, secondary }: ActionButtonsProps) {
  return (
    <BottomAction className="gap-3">
      {primary && (
        <Button size="lg" className="bg-neutral-900" onPress={primary.onPress}>
          <ThemedText type="Body/MD/Semi-bold" className="text-white">
            {primary.label}
          </ThemedText>
        </Button>
      )}
      {secondary && (
        <Button size="lg" className="bg-neutral-200" onPress={secondary.onPress}>
          <ThemedText type="Body/MD/Semi-bold" className="text-neutral-900">
            {secondary.label}
          </ThemedText>
        </Button>
      )}
    </BottomAction>
  );
}
