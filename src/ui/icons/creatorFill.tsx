import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const CreatorFill = icon("creatorFill", <Circle cx={12} cy={12} r={8} />);
