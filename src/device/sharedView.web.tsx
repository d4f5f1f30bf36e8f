import type { ComponentProps } from "react";
import { View } from "react-native";

/**
 * A plain view: browsers have no shared transitions, and the first screen avoids loading
 * Reanimated.
 */
export const SharedView = ({
  name: _name,
  ...props
}: ComponentProps<typeof View> & { name: string }) => <View {...props} />;
