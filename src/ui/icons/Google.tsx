import { G, Path } from "react-native-svg";
import { icon } from "./icon";

export const Google = icon(
  "Google",
  <G strokeWidth={3.4} strokeLinecap="butt">
    <Path stroke="#ea4335" d="M17.3 6.7A7.5 7.5 0 0 0 5.5 8.25" />
    <Path stroke="#fbbc05" d="M5.5 8.25a7.5 7.5 0 0 0 0 7.5" />
    <Path stroke="#34a853" d="M5.5 15.75A7.5 7.5 0 0 0 16.8 17.75" />
    <Path stroke="#4285f4" strokeLinejoin="miter" d="M16.8 17.75A7.5 7.5 0 0 0 19.5 12H12" />
  </G>,
);
