import { Circle, G, Path, Rect, Svg } from "react-native-svg";
import { PINK, PURPLE, YELLOW, AMBER, Sparkle } from "@/ui/festiveArt";
import { Canvas, Coin, Layer, type ArtProps } from "./shapes";

const stacks = [
  { x: 18, coins: 2 },
  { x: 48, coins: 4 },
  { x: 78, coins: 7 },
];

/** Stacks of coins that grow from left to right, for a dark ground. */
export function CoinStacks({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Circle cx={88} cy={104} r={72} fill={PURPLE} opacity={0.35} />
        {stacks.flatMap(({ x, coins }) =>
          Array.from({ length: coins }, (_, level) => (
            <Rect
              key={`${x} ${level}`}
              x={x + (level % 2) * 2}
              y={111 - level * 9}
              width={26}
              height={8}
              rx={4}
              fill={level % 2 ? AMBER : YELLOW}
            />
          )),
        )}
        <Coin x={91} y={42} r={13} tilt={12} />
        <Sparkle x={58} y={54} r={7} fill="#fff" />
        <Sparkle x={30} y={82} r={5} fill={PINK} />
      </Layer>
    </Canvas>
  );
}

export function Rocket({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Circle cx={88} cy={104} r={72} fill="#ECEBFF" />
        <G transform="translate(70 62) rotate(35)">
          <Path d="M-8 24Q0 58 8 24Z" fill={YELLOW} />
          <Path d="M-14 2-27 28l16-6Zm28 0 13 26-16-6Z" fill={PINK} />
          <Path d="M0-44C18-26 18 4 11 26h-22C-18 4-18-26 0-44Z" fill="#4C48FF" />
          <Circle cy={-10} r={7} fill="#fff" />
        </G>
        <Coin x={100} y={98} r={10} tilt={15} />
        <Sparkle x={36} y={44} r={6} />
      </Layer>
    </Canvas>
  );
}

const RAYS = 12;

/** A sunburst that covers its parent. */
export function Rays() {
  return (
    <Svg width="100%" height="100%" viewBox="-50 -50 100 100" preserveAspectRatio="xMidYMid slice">
      {Array.from({ length: RAYS }, (_, ray) => (
        <Path
          key={ray}
          d="M0 0-11-80h22Z"
          transform={`rotate(${(360 / RAYS) * ray})`}
          fill="#fff"
          opacity={0.09}
        />
      ))}
    </Svg>
  );
}
