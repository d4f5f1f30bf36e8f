import { Circle, Rect } from "react-native-svg";
import { Dot, icon } from "./icon";

export const IcCashPayment = icon(
  "icCashPayment",
  <>
    <Rect x={2.75} y={6} width={18.5} height={12} rx={2} />
    <Circle cx={12} cy={12} r={2.75} />
    <Dot cx={6.25} cy={12} r={1.05} />
    <Dot cx={17.75} cy={12} r={1.05} />
  </>,
);
