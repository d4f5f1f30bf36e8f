import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const Party = icon(
  "party",
  <>
    <Path d="M12 5.75 6.1 18.75c1.5 1 3.6 1.5 5.9 1.5s4.4-.5 5.9-1.5ZM9.75 10.75c2 1.4 4.1 2.9 6.75 4.75M7.75 15.25c1.7 1.1 3.7 2.7 6 4.75M4.25 7.5l1.5 1M19.75 7.5l-1.5 1M5.5 12 4 12.5M18.5 12l1.5.5" />
    <Circle cx={12} cy={4} r={1.75} fill="currentColor" />
  </>,
);
