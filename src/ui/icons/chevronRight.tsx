import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const ChevronRight = icon("chevronRight", <Circle cx={12} cy={12} r={8} />);
