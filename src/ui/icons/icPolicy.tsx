import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const IcPolicy = icon("icPolicy", <Circle cx={12} cy={12} r={8} />);
