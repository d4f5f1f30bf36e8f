import type { ComponentProps } from "react";
import type { View } from "react-native";
import Animated from "react-native-reanimated";

interface SharedViewProps extends ComponentProps<typeof View> {
  /** Views with the same name on two screens are animated from one to the other. */
  name: string;
}

/** A view with a shared element transition between screens. */
export const SharedView = ({ name, ...props }: SharedViewProps) => (
  <Animated.View sharedTransitionTag={name} {...props} />
);
