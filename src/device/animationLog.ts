import { configureReanimatedLogger, ReanimatedLogLevel } from "react-native-reanimated";

/** Strict, the animation library would warn of every value that is read while drawing. */
export const quietAnimations = () =>
  configureReanimatedLogger({ level: ReanimatedLogLevel.warn, strict: false });
