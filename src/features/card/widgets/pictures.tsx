import { View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { AnimatedView } from "@/ui/AnimatedView";
import { Check } from "@/ui/icons/check";
import { IcSync } from "@/ui/icons/icSync";
import { CardArtwork } from "./CardArtwork";

const tilted = (degrees: number) => ({ transform: [{ rotate: `${degrees}deg` }] });

/** A new card in front of the faded old one. */
export const ReplacementPicture = () => (
  <View aria-hidden className="h-28 w-48">
    <View className="absolute left-1 top-2 h-[83px] w-[132px] opacity-25" style={tilted(-9)}>
      <CardArtwork />
    </View>
    <View className="absolute left-10 top-5 h-[83px] w-[132px]" style={tilted(4)}>
      <CardArtwork />
    </View>
    <View className="absolute -bottom-1 right-0 size-10 items-center justify-center rounded-full border-4 border-white bg-primary-100">
      <IcSync className="size-5 text-primary-700" />
    </View>
  </View>
);

const arrive = {
  animationName: {
    from: { opacity: 0, transform: [{ translateY: 32 }, { rotate: "6deg" }] },
    to: { opacity: 1, transform: [{ translateY: 0 }, { rotate: "0deg" }] },
  },
  animationDuration: 500,
  animationTimingFunction: "ease-out",
} as const;

/** The card swings in, with a tick at its corner. */
export function ActivatedPicture() {
  const isStill = useReducedMotion();
  return (
    <AnimatedView aria-hidden className="mb-3 h-[146px] w-[232px]" style={!isStill && arrive}>
      <View className="size-full" style={tilted(-5)}>
        <CardArtwork />
      </View>
      <View className="absolute -bottom-3 -right-5 size-14 items-center justify-center rounded-full border-4 border-white bg-success-500">
        <Check strokeWidth={3} className="size-6 text-white" />
      </View>
    </AnimatedView>
  );
}
