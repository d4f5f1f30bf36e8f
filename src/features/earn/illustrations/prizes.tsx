import { Circle, G, Path, Rect } from "react-native-svg";
import { PINK, PURPLE, YELLOW, AMBER, Sparkle } from "@/ui/festiveArt";
import { Coin, drawing } from "./shapes";

export const GiftArt = drawing(
  <>
    <Circle cx={60} cy={60} r={54} fill="#fff" opacity={0.16} />
    <Path d="M60 42C34 44 36 14 52 24q6 5 8 18 2-13 8-18c16-10 18 20-8 18Z" fill={AMBER} />
    <Rect x={31} y={54} width={58} height={44} rx={6} fill="#ECEBFF" />
    <Rect x={25} y={41} width={70} height={17} rx={5} fill="#fff" />
    <Rect x={54} y={41} width={12} height={57} fill={YELLOW} />
    <Coin x={92} y={92} r={12} />
    <Coin x={19} y={82} r={8} />
    <Sparkle x={101} y={26} r={8} />
    <Sparkle x={18} y={30} r={5} fill="#fff" />
  </>,
);

/** Two of the cards that are turned over in a draw. */
export const DrawCardsArt = drawing(
  <>
    <G transform="rotate(-10 18 28)">
      <Rect x={4} y={7} width={28} height={40} rx={5} fill={PINK} />
    </G>
    <G transform="rotate(7 26 27)">
      <Rect x={12} y={6} width={28} height={42} rx={5} fill={PURPLE} />
      <Rect x={15} y={9} width={22} height={36} rx={3} fill="none" stroke="#E2C08C" />
      <Coin x={26} y={27} r={8} />
    </G>
  </>,
  "0 0 44 53",
);
