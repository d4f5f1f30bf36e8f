import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const SavingSafe = icon(
  "savingSafe",
  <>
    <Path d="M5.75 4h12.5a2 2 0 0 1 2 2v11.5a2 2 0 0 1-2 2H5.75a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2ZM7 19.5v1.75M17 19.5v1.75M7.25 9.5v4.5M13 11.75v-3.25" />
    <Circle cx={13} cy={11.75} r={3.25} />
  </>,
);
