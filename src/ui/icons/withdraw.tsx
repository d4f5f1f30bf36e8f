import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const Withdraw = icon("withdraw", <Circle cx={12} cy={12} r={8} />);
