import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const TaskWallet = icon("taskWallet", <Circle cx={12} cy={12} r={8} />);
