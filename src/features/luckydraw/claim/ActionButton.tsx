import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";

interface ActionButtonProps {
  label: string;
  /** Without it the button is disabled. */
  onPress?: (() => void) | undefined;
  loading?: boolean;
}

export const ActionButton = ({ label, onPress, loading }: ActionButtonProps) => (
  <LoaderButton
    size="lg"
    className="self-stretch bg-neutral-900"
    showChildrenOnLoading
    loading={loading}
    disabled={!onPress}
    onPress={onPress}
  >
    <Text>{label}</Text>
  </LoaderButton>
);
