import { memo, useId } from "react";
import {
  Circle,
  ClipPath,
  Defs,
  G,
  LinearGradient,
  Path,
  RadialGradient,
  Rect,
  Stop,
  Svg,
} from "react-native-svg";

export const CARD_WIDTH = 343;
export const CARD_HEIGHT = 216;
export const CARD_RADIUS = 16;

const whole = { width: CARD_WIDTH, height: CARD_HEIGHT };

/** The Z of the logo, as one line. */
const letter = "M216 72h76l-76 76h76";

/** Light comes from above: each stroke has a bright upper edge and casts a shadow. */
const above = "translate(0 -0.6)";
const below = "translate(0 2)";

/** The letter in ever thinner and lighter strokes: terraces that rise towards it. Width and colour. */
const terraces = [
  [356, "#15134f"],
  [300, "#18165c"],
  [250, "#1c196c"],
  [206, "#211e80"],
  [167, "#272498"],
  [133, "#2e2bb5"],
  [103, "#3734d2"],
  [77, "#423eee"],
  [55, "#5653ff"],
  [36, "#7c79ff"],
] as const;

/** The card itself, without anything that is the holder's own. It fills its parent. */
export const CardArtwork = memo(function CardArtwork() {
  // In a browser ids are global, and a gradient on a hidden screen paints nothing.
  const prefix = useId().replace(/\W/g, "");
  const id = (name: string) => `${prefix}-${name}`;
  const paint = (name: string) => `url(#${id(name)})`;
  return (
    <Svg width="100%" height="100%" viewBox={`0 0 ${CARD_WIDTH} ${CARD_HEIGHT}`} fill="none">
      <Defs>
        <ClipPath id={id("edge")}>
          <Rect {...whole} rx={CARD_RADIUS} />
        </ClipPath>
        <LinearGradient id={id("metal")} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor="#ffffff" />
          <Stop offset="0.55" stopColor="#ecebff" />
          <Stop offset="1" stopColor="#b4b2f5" />
        </LinearGradient>
        <LinearGradient id={id("rim")} x1="0" y1="0" x2="0.6" y2="1">
          <Stop offset="0" stopColor="#ffffff" stopOpacity={0.35} />
          <Stop offset="1" stopColor="#ffffff" stopOpacity={0.04} />
        </LinearGradient>
        <RadialGradient id={id("glow")} cx={343} cy={216} r={190} gradientUnits="userSpaceOnUse">
          <Stop offset="0" stopColor="#3ad0ff" stopOpacity={0.6} />
          <Stop offset="0.5" stopColor="#3a86ff" stopOpacity={0.2} />
          <Stop offset="1" stopColor="#3a86ff" stopOpacity={0} />
        </RadialGradient>
      </Defs>

      <G clipPath={paint("edge")} strokeLinecap="round" strokeLinejoin="round">
        <Rect {...whole} fill="#121044" />
        {terraces.map(([width, color]) => (
          <G key={width}>
            <Path
              d={letter}
              transform={below}
              stroke="#07062b"
              strokeOpacity={0.2}
              strokeWidth={width + 3}
            />
            <Path
              d={letter}
              transform={above}
              stroke="#ffffff"
              strokeOpacity={0.2}
              strokeWidth={width}
            />
            <Path d={letter} stroke={color} strokeWidth={width} />
          </G>
        ))}
        <Rect {...whole} fill={paint("glow")} />
        <Path d={letter} transform={below} stroke="#15134f" strokeOpacity={0.3} strokeWidth={19} />
        <Path d={letter} stroke={paint("metal")} strokeWidth={18} />
      </G>
      <Rect x={0.5} y={0.5} width={342} height={215} rx={CARD_RADIUS - 0.5} stroke={paint("rim")} />

      <Wordmark />
      <Chip metal={paint("metal")} />
    </Svg>
  );
});

const Wordmark = () => (
  <G
    transform="translate(-17.5 15) scale(1.25)"
    stroke="#ffffff"
    strokeWidth={2.6}
    strokeLinecap="round"
    strokeLinejoin="round"
  >
    <Path d="M32.5 6h8.75l-8.75 12.25h9M69.5 9.25l4 9 4-9M60 18.25v-9M60 13.5c0-2.8 1.6-4.25 4.5-4.25M82.25 9.25v9" />
    <Circle cx={50} cy={13.75} r={4.5} />
    <Circle cx={82.25} cy={5} r={1.5} fill="#ffffff" stroke="none" />
  </G>
);

/** The contacts, and beside them the waves that stand for paying by a tap. */
const Chip = ({ metal }: { metal: string }) => (
  <G transform="translate(22 92)">
    <Rect width={40} height={31} rx={6} fill={metal} />
    <G stroke="#2e2bb5" strokeOpacity={0.45} strokeWidth={0.9}>
      <Rect x={13.5} y={7} width={13} height={17} rx={3} />
      <Path d="M0 11h13.5M0 20h13.5M26.5 11H40M26.5 20H40M20 0v7M20 24v7" />
    </G>
    <Path
      d="M51 12a7 7 0 0 1 0 7M55.2 9.5a12 12 0 0 1 0 12M59.4 7a17 17 0 0 1 0 17"
      stroke="#ffffff"
      strokeOpacity={0.75}
      strokeWidth={1.6}
      strokeLinecap="round"
    />
  </G>
);
