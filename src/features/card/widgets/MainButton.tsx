import { LoaderButton } from "@/ui/LoaderButton";
import { Text } from "@/ui/Text";

interface MainButtonProps {
  label: string;
  onPress?: (() => unknown) | undefined;
  disabled?: boolean | undefined;
  loading?: boolean | undefined;
}

/** The one action of a screen or a sheet, across its width. */
export const MainButton = ({ label, onPress, ...state }: MainButtonProps) => (
  <LoaderButton size="lg" className="bg-neutral-900" onPress={() => void onPress?.()} {...state}>
    <Text>{label}</Text>
  </LoaderButton>
);
