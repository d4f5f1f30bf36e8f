import { Path } from "react-native-svg";
import { icon } from "./icon";

export const SettingRight = icon(
  "settingRight",
  <Path strokeWidth={2} d="M9 5.5 15.5 12 9 18.5" />,
);
