import { View } from "react-native";
import { Svg } from "react-native-svg";
import { Rays } from "@/features/luckydraw/illustrations/scenes";
import { Coin } from "@/features/luckydraw/illustrations/shapes";
import { Sparkle } from "@/ui/festiveArt";
import { Gradient } from "@/ui/Gradient";

export const GOLD = "#E2C08C";

const Coins = () => (
  <Svg width={62} height={77}>
    <Coin x={14} y={60} r={20} tilt={-18} />
    <Coin x={46} y={72} r={11} tilt={22} />
    <Coin x={9} y={24} r={8} tilt={14} />
    <Sparkle x={24} y={8} r={5} fill="#fff" />
  </Svg>
);

/** Fills a dark panel: coins in two of its corners. */
export function CornerCoins() {
  return (
    <View aria-hidden className="absolute inset-0">
      <View className="absolute right-0 top-0 rotate-180">
        <Coins />
      </View>
      <View className="absolute -bottom-2 -left-4">
        <Coins />
      </View>
    </View>
  );
}

/** Fills the dark panel of the grand prize draw: golden light from above, and coins at the sides. */
export function GrandBackground() {
  return (
    <View aria-hidden className="absolute inset-0">
      <View className="absolute inset-0 opacity-50">
        <Rays />
      </View>
      <Gradient
        colors={["rgba(214, 168, 111, 0.405)", "rgba(32, 37, 41, 0)"]}
        locations={[0, 0.49]}
        start={{ x: 0.5, y: 0 }}
        end={{ x: 0.5, y: 1 }}
        className="absolute inset-0"
      />
      <View className="absolute inset-0">
        <Svg width="100%" height="100%" viewBox="0 0 343 360" preserveAspectRatio="xMidYMin slice">
          <Coin x={26} y={30} r={16} tilt={-22} />
          <Coin x={52} y={74} r={8} tilt={18} />
          <Coin x={320} y={66} r={14} tilt={24} />
          <Coin x={290} y={22} r={8} tilt={-12} />
          <Coin x={10} y={318} r={18} tilt={14} />
          <Coin x={334} y={306} r={12} tilt={-20} />
          <Sparkle x={74} y={24} r={6} fill={GOLD} />
          <Sparkle x={276} y={58} r={5} fill="#fff" />
        </Svg>
      </View>
    </View>
  );
}
