import { configureReanimatedLogger, ReanimatedLogLevel } from "react-native-reanimated";

/** In strict mode, Reanimated warns about every shared value that is read during a render. */
export const quietAnimations = () =>
  configureReanimatedLogger({ level: ReanimatedLogLevel.warn, strict: false });
