import { Path, Rect } from "react-native-svg";
import { icon } from "./icon";

export const CreditCardVisa = icon(
  "creditCardVisa",
  <>
    <Path d="M5 5.5h14a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-9a2 2 0 0 1 2-2Z" />
    <Rect x={6} y={8.75} width={3.75} height={3} rx={0.75} />
    <Path d="M6 15.25h4.5M13.5 15.25h1M17 15.25h1M15.5 8.75c.8 1 .8 2 0 3M17.75 8c1.2 1.5 1.2 3 0 4.5" />
  </>,
);
