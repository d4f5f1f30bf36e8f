import { Circle, Path } from "react-native-svg";
import { Dot, icon } from "./icon";

export const MoodWarning = icon(
  "moodWarning",
  <>
    <Circle cx={12} cy={12} r={8.75} />
    <Path d="M8.25 16.5c2-2.2 5.5-2.2 7.5 0M7.4 8.7l1.9-.9M16.6 8.7l-1.9-.9" />
    <Dot cx={9} cy={11.3} r={1.05} />
    <Dot cx={15} cy={11.3} r={1.05} />
  </>,
);
