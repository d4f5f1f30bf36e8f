import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const IcEye = icon(
  "icEye",
  <>
    <Path d="M2.5 12c2-4 5.3-6.3 9.5-6.3s7.5 2.3 9.5 6.3c-2 4-5.3 6.3-9.5 6.3S4.5 16 2.5 12Z" />
    <Circle cx={12} cy={12} r={3} />
  </>,
);
