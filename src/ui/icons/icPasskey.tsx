import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const IcPasskey = icon(
  "icPasskey",
  <>
    <Path d="M9 4a3.5 3.5 0 1 1 0 7A3.5 3.5 0 0 1 9 4ZM12 14.25a9 9 0 0 0-3-.5c-3.55 0-6.25 1.9-6.25 5.25h9.25M17.5 13.6v6.9M17.5 17.25h2" />
    <Circle cx={17.5} cy={10.85} r={2.75} />
  </>,
);
