import { Switch } from "react-native";

export interface SwitchDrawingProps {
  value: boolean;
  /** The track's colours while off and while on. */
  colors: { false: string; true: string };
}

/** The native switch, for display only: the surrounding control handles touches. */
export const SwitchDrawing = ({ value, colors }: SwitchDrawingProps) => (
  <Switch value={value} trackColor={colors} thumbColor="#fff" />
);
