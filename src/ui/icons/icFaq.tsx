import { Circle, Path } from "react-native-svg";
import { Dot, icon } from "./icon";

export const IcFaq = icon(
  "icFaq",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M9.25 9.6a2.8 2.8 0 1 1 4.2 2.45c-.9.5-1.45.9-1.45 1.8" />
    <Dot cx={12} cy={16.7} />
  </>,
);
