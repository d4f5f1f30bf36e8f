import { Path } from "react-native-svg";
import { Dot, icon } from "./icon";

export const IcList = icon(
  "icList",
  <>
    <Path d="M9 6.25h11.5M9 12h11.5M9 17.75h11.5" />
    <Dot cx={4.5} cy={6.25} r={1.35} />
    <Dot cx={4.5} cy={12} r={1.35} />
    <Dot cx={4.5} cy={17.75} r={1.35} />
  </>,
);
