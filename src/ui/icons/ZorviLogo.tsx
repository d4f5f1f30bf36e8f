import { Path, Rect } from "react-native-svg";
import { icon } from "./icon";

export const logoMark = (
  <>
    <Rect width={24} height={24} rx={7} fill="#4c48ff" stroke="none" />
    <Path
      fill="#fff"
      stroke="none"
      d="M7.64 6.74h8.73a.99.99 0 0 1 .74 1.64L10.94 15.29h5.42a.99.99 0 0 1 0 1.98H7.64a.99.99 0 0 1-.74-1.64l6.17-6.91H7.64a.99.99 0 0 1 0-1.98Z"
    />
  </>
);

export const ZorviLogo = icon("ZorviLogo", logoMark);
