import { Path, Rect } from "react-native-svg";
import { icon } from "./icon";

export const Copy = icon(
  "copy",
  <>
    <Rect x={8.5} y={8.5} width={12} height={12} rx={2.25} />
    <Path d="M15.5 5.75A2.25 2.25 0 0 0 13.25 3.5H5.75A2.25 2.25 0 0 0 3.5 5.75v7.5A2.25 2.25 0 0 0 5.75 15.5" />
  </>,
);
