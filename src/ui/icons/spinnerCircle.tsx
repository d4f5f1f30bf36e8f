import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const SpinnerCircle = icon(
  "spinnerCircle",
  <>
    <Circle cx={12} cy={12} r={8.75} opacity={0.2} />
    <Path d="M12 3.25A8.75 8.75 0 0 1 20.75 12" />
  </>,
);
