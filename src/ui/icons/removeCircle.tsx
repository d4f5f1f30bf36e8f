import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const RemoveCircle = icon(
  "removeCircle",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M8 12h8" />
  </>,
);
