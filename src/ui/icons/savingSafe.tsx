import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const SavingSafe = icon(
  "savingSafe",
  <>
    <Path d="M5.75 4h12.5a2 2 0 0 1 2 2v11.5a2 2 0 0 1-2 2H5.75a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2ZM7 19.5v1.75M17 19.5v1.75M12 8.25v1.25M12 14v1.25M8.5 11.75h1.25M14.25 11.75h1.25M17.25 9.5v4.5" />
    <Circle cx={12} cy={11.75} r={2.25} />
  </>,
);
