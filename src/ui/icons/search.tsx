import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const Search = icon(
  "search",
  <>
    <Circle cx={10.75} cy={10.75} r={7} />
    <Path d="M15.9 15.9 20.5 20.5" />
  </>,
);
