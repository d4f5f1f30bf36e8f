import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const CheckCircleOutline = icon(
  "checkCircleOutline",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M8 12.3l2.8 2.8 5.3-5.8" />
  </>,
);
