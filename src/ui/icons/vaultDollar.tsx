import { Circle, Path } from "react-native-svg";
import { icon } from "./icon";

export const VaultDollar = icon(
  "vaultDollar",
  <>
    <Path d="M5.75 4h12.5a2 2 0 0 1 2 2v11.5a2 2 0 0 1-2 2H5.75a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2ZM7 19.5v1.75M17 19.5v1.75" />
    <Circle cx={12} cy={11.75} r={4.75} />
    <Path d="M13.5 10.61C13.26 10.07 12.72 9.77 12 9.77c-.9 0-1.56.42-1.56 1.08c0 1.38 3.12.54 3.12 1.92c0 .6-.66 1.02-1.56 1.02c-.78 0-1.32-.36-1.56-.9M12 8.93v.84M12 13.79v.84" />
  </>,
);
