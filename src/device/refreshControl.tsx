import { type ReactNode } from "react";
import { RefreshControl as NativeControl, type StyleProp, type ViewStyle } from "react-native";

export interface RefreshControlProps {
  refreshing: boolean;
  onRefresh: () => void;
  color: string;
  /** Names the button that does the same in the browser. */
  label: string;
  /** How far down the indicator appears, for content that starts under a header. */
  progressViewOffset?: number;
  /** On Android and in the browser, the scroll view passes itself and its style to the control. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

export function RefreshControl({ color, label: _label, ...props }: RefreshControlProps) {
  return <NativeControl tintColor={color} colors={[color]} {...props} />;
}
