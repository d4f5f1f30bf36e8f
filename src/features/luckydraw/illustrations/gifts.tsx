import { memo } from "react";
import { type CSSAnimationProperties } from "react-native-reanimated";
import { Circle, G, Path } from "react-native-svg";
import { PINK, PURPLE, Sparkle } from "@/ui/festiveArt";
import { Box, Canvas, Coin, Halo, Layer, Lid, type ArtProps } from "./shapes";

const tilt = (degrees: number) => ({ transform: [{ rotate: `${degrees}deg` }] });
const lift = (points: number) => ({ transform: [{ translateY: -points }] });

const shake: CSSAnimationProperties = {
  animationName: {
    from: tilt(0),
    "8%": tilt(-5),
    "16%": tilt(5),
    "24%": tilt(-3),
    "32%": tilt(0),
    to: tilt(0),
  },
  animationDuration: 2600,
};
const twinkle: CSSAnimationProperties = {
  animationName: { from: { opacity: 1 }, "50%": { opacity: 0.25 }, to: { opacity: 1 } },
  animationDuration: 1800,
};
const float: CSSAnimationProperties = {
  animationName: { from: lift(0), "50%": lift(4), to: lift(0) },
  animationDuration: 2200,
};
const fall = (animationDelay: number): CSSAnimationProperties => ({
  animationName: {
    from: { opacity: 0, ...lift(10) },
    "25%": { opacity: 1 },
    "75%": { opacity: 1 },
    to: { opacity: 0, ...lift(-16) },
  },
  animationDuration: 1800,
  animationDelay,
  animationTimingFunction: "ease-in",
});

const Sparkles = () => (
  <Layer motion={twinkle}>
    <Sparkle x={16} y={38} r={7} />
    <Sparkle x={103} y={28} r={8} fill={PINK} />
    <Sparkle x={14} y={80} r={4} fill={PURPLE} />
  </Layer>
);

/** A closed gift that shakes now and then. That of a scheduled draw carries a clock. */
export const GiftBox = memo(function GiftBox({
  size,
  withClock = false,
}: ArtProps & { withClock?: boolean }) {
  return (
    <Canvas size={size}>
      <Layer>
        <Halo />
      </Layer>
      <Sparkles />
      <Layer motion={shake}>
        <Box />
        <Lid />
      </Layer>
      {withClock && (
        <Layer>
          <Circle cx={92} cy={90} r={16} fill="#fff" stroke="#3A86FF" strokeWidth={4} />
          <Path
            d="M92 81v9l6 4"
            fill="none"
            stroke="#1D4FA8"
            strokeWidth={3}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </Layer>
      )}
    </Canvas>
  );
});

/** A gift whose lid has flown off, with coins rising from it. */
export function OpenGift({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Halo fill="#FFF4D6" />
        <Coin x={46} y={58} r={11} tilt={-15} />
        <Coin x={72} y={56} r={12} tilt={12} />
        <Box />
      </Layer>
      <Layer motion={float}>
        <G transform="translate(32 -14) rotate(18) scale(0.72)">
          <Lid />
        </G>
        <Coin x={27} y={36} r={8} tilt={-25} />
        <Coin x={99} y={62} r={6} tilt={20} />
      </Layer>
      <Layer motion={twinkle}>
        <Sparkle x={14} y={62} r={6} fill={PINK} />
        <Sparkle x={104} y={18} r={6} fill={PURPLE} />
        <Sparkle x={33} y={14} r={5} />
      </Layer>
    </Canvas>
  );
}

/** Coins that rain into an open box. */
export function CoinFall({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Halo fill="#FFF4D6" />
      </Layer>
      <Layer motion={fall(0)}>
        <Coin x={42} y={22} r={8} tilt={-20} />
        <Coin x={82} y={36} r={7} tilt={25} />
      </Layer>
      <Layer motion={fall(900)}>
        <Coin x={66} y={18} r={9} tilt={10} />
        <Coin x={30} y={42} r={6} tilt={-30} />
      </Layer>
      <Layer>
        <Coin x={43} y={60} r={10} tilt={-15} />
        <Coin x={77} y={60} r={10} tilt={18} />
        <Coin x={60} y={55} r={12} />
        <Box />
        <Coin x={95} y={95} r={8} tilt={15} />
      </Layer>
    </Canvas>
  );
}

/** An empty box, for a draw that is over or was not won. */
export function EmptyGift({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Halo fill="#F1F3F5" />
        <Box fill="#CDB4F6" shade="#B08DF0" ribbon="#CDB4F6" />
        <Path d="M54 60h12v7H54Z" fill="#B08DF0" />
        <Circle cx={49} cy={80} r={2.6} fill="#495057" />
        <Circle cx={71} cy={80} r={2.6} fill="#495057" />
        <Path
          d="M53 93q7-6 14 0"
          fill="none"
          stroke="#495057"
          strokeWidth={2.4}
          strokeLinecap="round"
        />
        <G transform="translate(-6 8) rotate(-16) scale(0.92)">
          <Lid fill="#FFA3C9" ribbon="#FFE29A" knot="#E2C08C" />
        </G>
      </Layer>
    </Canvas>
  );
}
