import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const UserFriends = icon("userFriends", <Circle cx={12} cy={12} r={8} />);
