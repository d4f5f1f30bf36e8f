import { Path, Rect } from "react-native-svg";
import { icon } from "./icon";

export const IcLockBadge = icon(
  "icLockBadge",
  <>
    <Rect x={4.75} y={10.5} width={14.5} height={10} rx={2.25} />
    <Path d="M7.75 10.5V7.75a4.25 4.25 0 0 1 8.5 0v2.75M12 14.5v2" />
  </>,
);
