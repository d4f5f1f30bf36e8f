import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const TaskUser = icon(
  "taskUser",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M12 7a2.75 2.75 0 1 1 0 5.5A2.75 2.75 0 0 1 12 7ZM6.4 18.6c.7-2 2.9-3.2 5.6-3.2s4.9 1.2 5.6 3.2" />
  </>,
);
