import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const TimeClock = icon(
  "timeClock",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M12 7v5.25l3.5 2" />
  </>,
);
