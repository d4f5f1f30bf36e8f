import { Circle, G, Path, Rect } from "react-native-svg";
import { PINK, PURPLE, YELLOW, AMBER, Sparkle } from "@/ui/festiveArt";
import { Coin, drawing, type Drawing } from "./shapes";

interface Metal {
  light: string;
  body: string;
  dark: string;
  halo: string;
}

const metals: Metal[] = [
  { light: "#F0BE94", body: "#CD8A52", dark: "#8F5527", halo: "#FBEFE4" },
  { light: "#E9ECEF", body: "#ADB5BD", dark: "#6C757D", halo: "#F1F3F5" },
  { light: "#FFE9A8", body: "#E8B33C", dark: "#A8740F", halo: "#FFF4D6" },
  { light: "#E4E3FF", body: "#A5A3F0", dark: "#5754B8", halo: "#F3F2FF" },
];

const Safe = ({ light, body, dark }: Metal) => (
  <G>
    <Path d="M36 94v6M84 94v6" stroke={dark} strokeWidth={10} strokeLinecap="round" />
    <Rect x={22} y={22} width={76} height={76} rx={13} fill={body} />
    <Rect x={30} y={30} width={60} height={60} rx={8} fill={light} />
    <Path d="M30 42v8M30 70v8" stroke={dark} strokeWidth={5} strokeLinecap="round" />
    <Circle cx={61} cy={60} r={15} fill="none" stroke={body} strokeWidth={5} />
    <Path
      d="M61 40v40M43.7 50l34.6 20M43.7 70l34.6-20"
      stroke={dark}
      strokeWidth={4}
      strokeLinecap="round"
    />
    <Circle cx={61} cy={60} r={7.5} fill={dark} />
    <Circle cx={61} cy={60} r={3} fill={light} />
  </G>
);

/** Each vault has one more coin at its foot than the one before. */
const coins = [
  { x: 97, y: 96, r: 11 },
  { x: 20, y: 98, r: 9 },
  { x: 107, y: 78, r: 7 },
  { x: 12, y: 81, r: 6 },
];

const largeVault = (metal: Metal, index: number) =>
  drawing(
    <>
      <Circle cx={60} cy={60} r={58} fill={metal.halo} />
      <Safe {...metal} />
      {coins.slice(0, index + 1).map((coin) => (
        <Coin key={coin.x} {...coin} />
      ))}
      <Sparkle x={101} y={20} r={9} />
      <Sparkle x={12} y={42} r={6} fill={PINK} />
      <Sparkle x={34} y={11} r={4} fill={PURPLE} />
    </>,
  );

/** By stage index: bronze, silver, gold and platinum. */
export const VAULT_IMAGES: Drawing[] = metals.map(largeVault);
export const MINI_VAULT_IMAGES: Drawing[] = metals.map((metal) =>
  drawing(<Safe {...metal} />, "18 21 84 84"),
);

export const getStageImage = (stageIndex: number) =>
  MINI_VAULT_IMAGES[stageIndex] ?? MINI_VAULT_IMAGES[0]!;

export const YellowVault = largeVault(
  { light: "#FFE9A8", body: YELLOW, dark: AMBER, halo: "#FFF4D6" },
  3,
);

/** A stage's large picture. Stages after the fourth have none. */
export function VaultPicture({ stageIndex, size }: { stageIndex: number; size: number }) {
  const Picture = VAULT_IMAGES[stageIndex];
  return Picture ? <Picture width={size} height={size} /> : null;
}
