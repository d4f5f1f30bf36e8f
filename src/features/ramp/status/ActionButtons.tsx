import { BottomAction } from "@/ui/BottomAction";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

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
    <BottomAction>
      {primary && (
        <Button size="lg" className="bg-neutral-900" onPress={primary.onPress}>
          <Text>{primary.label}</Text>
        </Button>
      )}
      {secondary && (
        <Button size="lg" className="bg-neutral-200" onPress={secondary.onPress}>
          <Text className="text-neutral-900">{secondary.label}</Text>
        </Button>
      )}
    </BottomAction>
  );
}
