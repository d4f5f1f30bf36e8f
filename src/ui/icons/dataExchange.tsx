import { Path, Rect } from "react-native-svg";
import { icon } from "./icon";

export const DataExchange = icon(
  "dataExchange",
  <>
    <Rect x={3.5} y={3.5} width={7} height={7} rx={1.75} />
    <Rect x={13.5} y={13.5} width={7} height={7} rx={1.75} />
    <Path d="M14.5 5.25h2.25a2.25 2.25 0 0 1 2.25 2.25v2.75M16.5 8l2.5 2.5L21.5 8M9.5 18.75H7.25A2.25 2.25 0 0 1 5 16.5v-2.75M7.5 16 5 13.5 2.5 16" />
  </>,
);
