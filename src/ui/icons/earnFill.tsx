import { Path } from "react-native-svg";
import { icon } from "./icon";

export const EarnFill = icon(
  "earnFill",
  <>
    <Path d="M12 20.75v-9.5M7.5 20.75h9" />
    <Path
      fill="currentColor"
      d="M11.9 14.2c-.2-4-2.8-6.3-8.1-6.3.2 4.2 3 6.5 8.1 6.3ZM12.1 11.3c0-4.9 2.8-7.6 8.1-7.6-.1 5-3 7.6-8.1 7.6Z"
    />
  </>,
);
