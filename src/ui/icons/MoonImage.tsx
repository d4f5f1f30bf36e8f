import { G, Path } from "react-native-svg";
import { icon } from "./icon";

export const MoonImage = icon(
  "MoonImage",
  <G stroke="none">
    <Path fill="#ffbe0b" d="M14.75 3.5A8.75 8.75 0 1 0 20.6 15.1 7.5 7.5 0 0 1 14.75 3.5Z" />
    <Path
      fill="#4c48ff"
      d="M18.75 3.5Q18.75 5.75 21 5.75Q18.75 5.75 18.75 8Q18.75 5.75 16.5 5.75Q18.75 5.75 18.75 3.5ZM20.75 9.25Q20.75 10.5 22 10.5Q20.75 10.5 20.75 11.75Q20.75 10.5 19.5 10.5Q20.75 10.5 20.75 9.25Z"
    />
  </G>,
);
