/**
 * On a phone, class names reach an `Animated.View` without help. `cssInterop` must not be called here:
 * it would merge `style={[fixed, animated]}` into one object for every `Animated.View`, those of
 * libraries too, and Reanimated would then drop the fixed styles.
 */
export function enableAnimatedClasses() {}
