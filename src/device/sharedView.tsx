import type { ComponentProps } from "react";
import type { View } from "react-native";
import Animated from "react-native-reanimated";

interface SharedViewProps extends ComponentProps<typeof View> {
  /** Two screens that show the same thing give it the same name. */
  name: string;
}

/** Glides to its new place when the next screen shows it too. */
export const SharedView = ({ name, ...props }: SharedViewProps) => (
  <Animated.View sharedTransitionTag={name} {...props} />
);
