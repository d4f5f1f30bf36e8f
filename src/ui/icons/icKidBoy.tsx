import { Path } from "react-native-svg";
import { Dot, icon } from "./icon";

export const IcKidBoy = icon(
  "icKidBoy",
  <>
    <Path d="M12 5.25a7.5 7.5 0 1 1 0 15 7.5 7.5 0 0 1 0-15ZM12 5.25c0-1.4.9-2.25 2.25-2M9 15.25c1.7 1.7 4.3 1.7 6 0M4.9 10.4c3.3.6 6.3-.6 8.1-3.1 1 1.9 3.2 3.2 6.1 3.1" />
    <Dot cx={9.25} cy={12.4} r={1} />
    <Dot cx={14.75} cy={12.4} r={1} />
  </>,
);
