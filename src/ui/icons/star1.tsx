import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const Star1 = icon("star1", <Circle cx={12} cy={12} r={8} />);
