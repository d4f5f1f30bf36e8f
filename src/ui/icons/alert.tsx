import { Path } from "react-native-svg";
import { Dot, icon } from "./icon";

export const Alert = icon(
  "alert",
  <>
    <Path d="M10.3 4.6a1.95 1.95 0 0 1 3.4 0l7 12.4a1.95 1.95 0 0 1-1.7 2.9H5a1.95 1.95 0 0 1-1.7-2.9ZM12 9.25v4" />
    <Dot cx={12} cy={16.4} />
  </>,
);
