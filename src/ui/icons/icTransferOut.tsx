import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const IcTransferOut = icon(
  "icTransferOut",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M8.75 15.25l6.5-6.5M10.25 8.75h5v5" />
  </>,
);
