import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const IcCloseCircle = icon(
  "icCloseCircle",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M9 9l6 6M15 9l-6 6" />
  </>,
);
