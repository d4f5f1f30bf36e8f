import { Circle } from "react-native-svg";
import { icon } from "./icon";

export const VaultDollar = icon("vaultDollar", <Circle cx={12} cy={12} r={8} />);
