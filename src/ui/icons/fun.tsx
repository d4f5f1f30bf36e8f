import { Path } from "react-native-svg";
import { Dot, icon } from "./icon";

export const Fun = icon(
  "fun",
  <>
    <Path d="M7.6 7h8.8a4.6 4.6 0 0 1 4.5 3.7l1 4.9a2.45 2.45 0 0 1-4.3 2.1L15.9 15.5H8.1l-1.7 2.2a2.45 2.45 0 0 1-4.3-2.1l1-4.9A4.6 4.6 0 0 1 7.6 7ZM8.25 9.5v3.5M6.5 11.25H10" />
    <Dot cx={15} cy={10.1} r={1.05} />
    <Dot cx={17.2} cy={12.3} r={1.05} />
  </>,
);
