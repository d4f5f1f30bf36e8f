import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const IcFilter = icon("icFilter", <Circle cx={12} cy={12} r={8} />);
