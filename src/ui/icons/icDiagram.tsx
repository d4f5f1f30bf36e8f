import { Path, Rect } from "react-native-svg";
import { icon } from "./icon";

export const IcDiagram = icon(
  "icDiagram",
  <>
    <Rect x={8.75} y={3.5} width={6.5} height={5} rx={1.25} />
    <Rect x={3} y={15.5} width={6.5} height={5} rx={1.25} />
    <Rect x={14.5} y={15.5} width={6.5} height={5} rx={1.25} />
    <Path d="M12 8.5V12M6.25 15.5V13.5A1.5 1.5 0 0 1 7.75 12h8.5a1.5 1.5 0 0 1 1.5 1.5v2" />
  </>,
);
