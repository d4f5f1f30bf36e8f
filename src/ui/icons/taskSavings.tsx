import { Path } from "react-native-svg";
import { Dot, icon } from "./icon";

export const TaskSavings = icon(
  "taskSavings",
  <>
    <Path d="M4.5 12.6c0-3.9 3.3-6.35 7.7-6.35 1 0 2 .15 2.9.4l2.9-1.9.2 3.6c.7.6 1.2 1.4 1.6 2.2h1.4v4.6h-1.7c-.5.8-1.2 1.5-2 2.1v3h-3v-1.6c-1.5.3-3.1.3-4.6 0v1.6h-3v-3.1a6.2 6.2 0 0 1-2.4-4.55ZM4.6 11.8c-1.3 0-2.1-.9-2.1-2.1M9.7 9.6c1.5-.6 3.1-.6 4.6-.1" />
    <Dot cx={16.3} cy={11.5} r={1.05} />
  </>,
);
