import { Circle, Path, Rect } from "react-native-svg";
import { icon } from "./icon";

export const IcGallery = icon(
  "icGallery",
  <>
    <Rect x={3.5} y={4} width={17} height={16} rx={2.25} />
    <Circle cx={8.75} cy={9} r={1.6} />
    <Path d="M4 17.25l4.5-4.2 3.25 3 3.75-4.3 4.75 5" />
  </>,
);
