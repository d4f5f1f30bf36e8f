import { Path } from "react-native-svg";
import { icon } from "./icon";

export const ArrowRightBold = icon(
  "arrowRightBold",
  <Path strokeWidth={3} d="M4 12h15.5M13 5l7 7-7 7" />,
);
