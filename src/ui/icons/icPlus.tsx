import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const IcPlus = icon("icPlus", <Circle cx={12} cy={12} r={8} />);
