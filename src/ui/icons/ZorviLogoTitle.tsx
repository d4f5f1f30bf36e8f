import { Circle, Path, Rect } from "react-native-svg";
import { Dot, icon } from "./icon";

export const ZorviLogoTitle = icon(
  "ZorviLogoTitle",
  <>
    <Rect width={24} height={24} rx={7} fill="#4c48ff" stroke="none" />
    <Path
      fill="#fff"
      stroke="none"
      d="M7.64 6.74h8.73a.99.99 0 0 1 .74 1.64L10.94 15.29h5.42a.99.99 0 0 1 0 1.98H7.64a.99.99 0 0 1-.74-1.64l6.17-6.91H7.64a.99.99 0 0 1 0-1.98Z"
    />
    <Path
      strokeWidth={2.75}
      d="M32.5 6h8.75l-8.75 12.25h9M69.5 9.25l4 9 4-9M60 18.25v-9M60 13.5c0-2.8 1.6-4.25 4.5-4.25M80.25 9.25v9"
    />
    <Circle cx={50} cy={13.75} r={4.5} strokeWidth={2.75} />
    <Dot cx={80.25} cy={5.2} r={1.5} />
  </>,
  { width: 82 },
);
