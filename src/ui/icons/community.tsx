import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const Community = icon("community", <Circle cx={12} cy={12} r={8} />);
