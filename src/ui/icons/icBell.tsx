import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const IcBell = icon("icBell", <Circle cx={12} cy={12} r={8} />);
