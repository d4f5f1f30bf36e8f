import { Circle, G, Path, Rect, Svg } from "react-native-svg";
import {
  Canvas,
  Coin,
  Halo,
  Layer,
  type ArtProps,
} from "@/features/luckydraw/illustrations/shapes";
import { PINK, PURPLE, DEEP_PURPLE, YELLOW, AMBER, Sparkle } from "@/ui/festiveArt";

const BLUE = "#4C48FF";
const DEEP_BLUE = "#2E2BB5";
const PALE_BLUE = "#ECEBFF";

export function Megaphone({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Circle cx={60} cy={62} r={54} fill={PALE_BLUE} />
        <G transform="translate(54 62) rotate(-18)">
          <Path d="M-20 8h13l4 24a5 5 0 0 1-5 6h-3a5 5 0 0 1-5-4Z" fill={DEEP_BLUE} />
          <Path d="M-12-13Q10-14 25-29v58Q10 14-12 13Z" fill={BLUE} />
          <Rect x={-33} y={-13} width={24} height={26} rx={9} fill={PINK} />
          <Rect x={22} y={-33} width={9} height={66} rx={4.5} fill={DEEP_BLUE} />
        </G>
        <Coin x={101} y={46} r={10} tilt={14} />
        <Sparkle x={92} y={19} r={7} />
        <Sparkle x={104} y={73} r={5} fill={PINK} />
      </Layer>
    </Canvas>
  );
}

export function EmptyWallet({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Halo fill="#F1F3F5" />
        <Path d="m30 46 44-17a5 5 0 0 1 6 3l5 14Z" fill="#ADB5BD" />
        <Rect x={24} y={44} width={70} height={56} rx={10} fill="#CED4DA" />
        <Rect x={70} y={62} width={29} height={20} rx={8} fill="#6C757D" />
        <Circle cx={81} cy={72} r={3.5} fill="#fff" />
        <Sparkle x={98} y={33} r={6} fill="#ADB5BD" />
      </Layer>
    </Canvas>
  );
}

/** Two creators and the coin that one earns the other. */
export function CreatorPair({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Halo fill={PALE_BLUE} />
        <Circle cx={79} cy={63} r={11} fill={PINK} />
        <Path d="M58 102c0-16 9-24 21-24s20 8 20 24Z" fill={PINK} />
        <Circle cx={44} cy={55} r={13} fill={BLUE} />
        <Path d="M20 102c0-19 10-30 24-30s25 11 25 30Z" fill={BLUE} />
        <Coin x={70} y={29} r={14} tilt={12} />
        <Sparkle x={95} y={40} r={6} />
        <Sparkle x={43} y={25} r={5} fill={PURPLE} />
      </Layer>
    </Canvas>
  );
}

export function Trophy({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Path
          d="M36 30H20c0 18 8 26 22 28M84 30h16c0 18-8 26-22 28"
          fill="none"
          stroke={AMBER}
          strokeWidth={6}
          strokeLinejoin="round"
        />
        <Rect x={54} y={68} width={12} height={24} fill={AMBER} />
        <Path d="M34 18h52v28a26 26 0 0 1-52 0Z" fill={YELLOW} />
        <Rect x={30} y={14} width={60} height={8} rx={4} fill={AMBER} />
        <Rect x={38} y={90} width={44} height={18} rx={5} fill={PURPLE} />
        <Rect x={50} y={96} width={20} height={6} rx={3} fill={YELLOW} />
        <Sparkle x={60} y={45} r={13} fill="#fff" />
        <Sparkle x={102} y={78} r={7} fill={PINK} />
        <Sparkle x={18} y={76} r={5} />
      </Layer>
    </Canvas>
  );
}

export function Treasure({ size }: ArtProps) {
  return (
    <Canvas size={size}>
      <Layer>
        <Path d="M22 62 16 36a14 14 0 0 1 14-17h60a14 14 0 0 1 14 17l-6 26Z" fill={DEEP_PURPLE} />
        <Coin x={38} y={56} r={15} tilt={-15} />
        <Coin x={82} y={56} r={15} tilt={15} />
        <Coin x={60} y={48} r={17} />
        <Path d="M16 62h88v36a10 10 0 0 1-10 10H26a10 10 0 0 1-10-10Z" fill={PURPLE} />
        <Rect x={12} y={60} width={96} height={11} rx={4} fill={PINK} />
        <Rect x={50} y={64} width={20} height={24} rx={6} fill={YELLOW} />
        <Circle cx={60} cy={76} r={3.5} fill={DEEP_PURPLE} />
      </Layer>
    </Canvas>
  );
}

const ticket =
  "M-20-12h40a3 3 0 0 1 3 3v5a4 4 0 0 0 0 8v5a3 3 0 0 1-3 3h-40a3 3 0 0 1-3-3v-5a4 4 0 0 0 0-8v-5a3 3 0 0 1 3-3Z";

/** `size` is its height. */
export function EntriesTicket({ size = 48 }: ArtProps) {
  return (
    <Svg aria-hidden width={(size * 62) / 48} height={size} viewBox="0 0 62 48">
      <Path d={ticket} transform="translate(29 21) rotate(-18)" fill={PURPLE} />
      <G transform="translate(33 29) rotate(4)">
        <Path d={ticket} fill={PINK} />
        <Path d="M10-9v18" stroke="#fff" strokeWidth={1.5} strokeDasharray="2.5 2.5" />
        <Sparkle x={-5} y={0} r={7} />
      </G>
    </Svg>
  );
}
