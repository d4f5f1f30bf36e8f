import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const Camera = icon(
  "camera",
  <>
    <Path d="M5 7.25h2.6l1.3-2.1a1.5 1.5 0 0 1 1.3-.7h3.6a1.5 1.5 0 0 1 1.3.7l1.3 2.1H19a2 2 0 0 1 2 2v8.25a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V9.25a2 2 0 0 1 2-2Z" />
    <Circle cx={12} cy={13.1} r={3.5} />
  </>,
);
