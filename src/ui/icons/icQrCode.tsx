import { Path, Rect } from "react-native-svg";
import { Dot, icon } from "./icon";

export const IcQrCode = icon(
  "icQrCode",
  <>
    <Rect x={3.75} y={3.75} width={6.5} height={6.5} rx={1.25} />
    <Rect x={13.75} y={3.75} width={6.5} height={6.5} rx={1.25} />
    <Rect x={3.75} y={13.75} width={6.5} height={6.5} rx={1.25} />
    <Path d="M13.75 13.75h2.5v2.5M20.25 13.75v2.5M13.75 20.25v-1M17 20.25h3.25v-1" />
    <Dot cx={7} cy={7} r={1} />
    <Dot cx={17} cy={7} r={1} />
    <Dot cx={7} cy={17} r={1} />
  </>,
);
