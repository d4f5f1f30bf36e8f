import { Path, Rect } from "react-native-svg";
import { icon } from "./icon";

export const Card = icon(
  "card",
  <>
    <Path d="M5 5.5h14a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-9a2 2 0 0 1 2-2Z" />
    <Rect x={6.25} y={9} width={4} height={3.25} rx={0.75} />
    <Path d="M6.25 15.5h5.5M15 15.5h2.75" />
  </>,
);
