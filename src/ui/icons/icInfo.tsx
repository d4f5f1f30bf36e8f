import { Circle, Path } from "react-native-svg";
import { Dot, icon } from "./icon";

export const IcInfo = icon(
  "icInfo",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M12 11.25v5" />
    <Dot cx={12} cy={7.9} />
  </>,
);
