import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const Party = icon(
  "party",
  <>
    <Path d="M12 6.5 5.9 18.8c1.6 1 3.7 1.45 6.1 1.45s4.5-.45 6.1-1.45ZM8.6 13.4l6.9 6.6M4 8.5l1.75 1M20 8.5l-1.75 1" />
    <Circle cx={12} cy={4.6} r={1.9} />
  </>,
);
