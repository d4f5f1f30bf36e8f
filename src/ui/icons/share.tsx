import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const Share = icon(
  "share",
  <>
    <Circle cx={17.5} cy={5.75} r={2.75} />
    <Circle cx={6} cy={12} r={2.75} />
    <Circle cx={17.5} cy={18.25} r={2.75} />
    <Path d="M8.45 10.7l6.6-3.6M8.45 13.3l6.6 3.6" />
  </>,
);
