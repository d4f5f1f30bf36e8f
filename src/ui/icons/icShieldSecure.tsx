import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const IcShieldSecure = icon(
  "icShieldSecure",
  <>
    <Path d="M12 3.2c2.4 1.7 4.8 2.4 7.3 2.5v5.6c0 4.6-2.9 7.7-7.3 9.6-4.4-1.9-7.3-5-7.3-9.6V5.7c2.5-.1 4.9-.8 7.3-2.5ZM12 13v2.25" />
    <Circle cx={12} cy={10.9} r={1.75} />
  </>,
);
