import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const HistoryMark = icon(
  "historyMark",
  <>
    <Path d="M3.5 12a8.5 8.5 0 1 0 2.7-6.2L3.5 8.4M3.5 3.75V8.5h4.75M12 7.5v4.75l3.25 1.9" />
    <Circle cx={19.5} cy={4.5} r={3} fill="#ef4444" stroke="none" />
  </>,
);
