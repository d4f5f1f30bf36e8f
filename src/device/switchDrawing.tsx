import { Switch } from "react-native";

export interface SwitchDrawingProps {
  value: boolean;
  /** Of the track while off, and while on. */
  colors: { false: string; true: string };
}

/** The platform's own switch, for a control that lies around it and takes its touches. */
export const SwitchDrawing = ({ value, colors }: SwitchDrawingProps) => (
  <Switch value={value} trackColor={colors} thumbColor="#fff" />
);
