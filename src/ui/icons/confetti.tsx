import { Path } from "react-native-svg";
import { Dot, icon } from "./icon";

export const Confetti = icon(
  "confetti",
  <>
    <Path d="M8.5 8.75 3.4 19.25a1 1 0 0 0 1.35 1.35l10.5-5.1M8.5 8.75a9.5 9.5 0 0 0 6.75 6.75M12.25 8.75c.9-1.6.9-3.3 0-5M15.25 11.75c1.6-.9 3.3-.9 5 0M14.5 9.5l3.25-3.25" />
    <Dot cx={8} cy={4.5} r={1.1} />
    <Dot cx={20} cy={4} r={1.1} />
    <Dot cx={19.5} cy={16} r={1.1} />
  </>,
);
