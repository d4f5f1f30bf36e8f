import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const History = icon("history", <Circle cx={12} cy={12} r={8} />);
