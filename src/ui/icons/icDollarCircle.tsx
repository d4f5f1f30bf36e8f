import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const IcDollarCircle = icon(
  "icDollarCircle",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M14.5 10.1C14.1 9.2 13.2 8.7 12 8.7c-1.5 0-2.6.7-2.6 1.8c0 2.3 5.2.9 5.2 3.2c0 1-1.1 1.7-2.6 1.7c-1.3 0-2.2-.6-2.6-1.5M12 7.3v1.4M12 15.4v1.4" />
  </>,
);
