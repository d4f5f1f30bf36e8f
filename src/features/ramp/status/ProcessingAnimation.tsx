import { View } from "react-native";
import { Circle, Path, Svg } from "react-native-svg";
import { IcDollarCircle } from "@/ui/icons/icDollarCircle";
import { Spinner } from "@/ui/Spinner";

const size = 95;

function Ring() {
  return (
    <Svg width={size} height={size} viewBox="0 0 96 96" fill="none" strokeWidth={6}>
      <Circle cx={48} cy={48} r={44} stroke="#ECEBFF" />
      <Path d="M48 4a44 44 0 0 1 44 44" stroke="#4C48FF" strokeLinecap="round" />
    </Svg>
  );
}

/** A ring that turns around a dollar coin. */
export function ProcessingAnimation() {
  return (
    <View className="items-center justify-center">
      <Spinner iconComponent={Ring} duration={1200} />
      <View className="absolute">
        <IcDollarCircle width={40} height={40} className="text-primary-500" />
      </View>
    </View>
  );
}
