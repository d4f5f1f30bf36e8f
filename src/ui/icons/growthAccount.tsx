import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const GrowthAccount = icon(
  "growthAccount",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M12 17v-5.5M12 14c0-2.2-1.4-3.5-4.25-3.5C7.75 12.7 9.15 14 12 14ZM12 11.5c0-2.5 1.5-4 4.5-4 0 2.5-1.5 4-4.5 4Z" />
  </>,
);
