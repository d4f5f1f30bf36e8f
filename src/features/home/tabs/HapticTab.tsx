import type { BottomTabBarButtonProps } from "expo-router/js-tabs";
import { PlatformPressable } from "expo-router/react-navigation";
import { useAnimatedStyle, useSharedValue, withSpring } from "react-native-reanimated";
import { haptic } from "@/core/haptics";
import { AnimatedView } from "@/ui/AnimatedView";

const spring = { damping: 15, stiffness: 300, mass: 1 };

/** A tab bar button that shrinks a little and ticks under the finger. */
export function HapticTab({ onPressIn, onPressOut, ...props }: BottomTabBarButtonProps) {
  const scale = useSharedValue(1);
  const pressed = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return (
    <AnimatedView style={[{ flex: 1 }, pressed]}>
      <PlatformPressable
        {...props}
        onPressIn={(event) => {
          scale.set(withSpring(0.95, spring));
          void haptic.selection();
          onPressIn?.(event);
        }}
        onPressOut={(event) => {
          scale.set(withSpring(1, spring));
          onPressOut?.(event);
        }}
      />
    </AnimatedView>
  );
}
