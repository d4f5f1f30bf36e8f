import type { ComponentProps } from "react";
import { View } from "react-native";

/** Browsers have no such transition, and the first screen is there sooner without the animation library. */
export const SharedView = ({
  name: _name,
  ...props
}: ComponentProps<typeof View> & { name: string }) => <View {...props} />;
