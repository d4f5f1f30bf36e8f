import { Circle, Path } from "react-native-svg";
import { Dot, icon } from "./icon";
import { logoMark } from "./ZorviLogo";

export const ZorviLogoTitle = icon(
  "ZorviLogoTitle",
  <>
    {logoMark}
    <Path
      strokeWidth={2.75}
      d="M32.5 6h8.75l-8.75 12.25h9M69.5 9.25l4 9 4-9M60 18.25v-9M60 13.5c0-2.8 1.6-4.25 4.5-4.25M80.25 9.25v9"
    />
    <Circle cx={50} cy={13.75} r={4.5} strokeWidth={2.75} />
    <Dot cx={80.25} cy={5.2} r={1.5} />
  </>,
  { width: 82 },
);
