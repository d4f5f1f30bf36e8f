import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const IcTransferIn = icon(
  "icTransferIn",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M15.25 8.75l-6.5 6.5M8.75 10.25v5h5" />
  </>,
);
