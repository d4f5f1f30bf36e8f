import { Path } from "react-native-svg";
import { icon } from "./icon";

export const FriendsFill = icon(
  "friendsFill",
  <>
    <Path
      fill="currentColor"
      d="M8.5 5a3.25 3.25 0 1 1 0 6.5A3.25 3.25 0 0 1 8.5 5ZM2.75 18.75c0-3 2.5-4.75 5.75-4.75s5.75 1.75 5.75 4.75Z"
    />
    <Path
      fill="currentColor"
      d="M16.1 5.9a2.5 2.5 0 1 1 0 4.7M17.2 14.9c2.4.3 3.9 1.6 3.9 3.85h-3.2"
    />
  </>,
);
