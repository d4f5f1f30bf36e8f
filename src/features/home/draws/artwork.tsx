import { StyleSheet, View } from "react-native";
import { Circle, G, Path, Rect, Svg } from "react-native-svg";
import { Box, Coin, Lid } from "@/features/luckydraw/illustrations/shapes";
import { PINK, PURPLE, DEEP_PURPLE, YELLOW, AMBER, Sparkle } from "@/ui/festiveArt";

export const palettes = {
  dark: {
    ground: "#343A40",
    body: PURPLE,
    shade: DEEP_PURPLE,
    lid: PINK,
    trim: YELLOW,
    knot: AMBER,
  },
  blue: {
    ground: "#C2D9FF",
    body: "#3A86FF",
    shade: "#1D4FA8",
    lid: "#007AFF",
    trim: "#FFFFFF",
    knot: "#EAF2FF",
  },
  gray: {
    ground: "#DEE2E6",
    body: "#ADB5BD",
    shade: "#868E96",
    lid: "#98A1A9",
    trim: "#F8F9FA",
    knot: "#CED4DA",
  },
};

export type Tone = keyof typeof palettes;

export interface PictureProps {
  tone: Tone;
  size: number;
}

/** A small picture leaves out the empty margin of the grid. */
const viewBoxOf = (size: number) => (size < 100 ? "16 18 88 88" : "0 0 120 120");

export function GiftPicture({ tone, size }: PictureProps) {
  const { body, shade, lid, trim, knot } = palettes[tone];
  return (
    <Svg width={size} height={size} viewBox={viewBoxOf(size)}>
      <Box fill={body} shade={shade} ribbon={trim} />
      <Lid fill={lid} ribbon={trim} knot={knot} />
      <Sparkle x={27} y={30} r={6} fill={trim} />
      <Sparkle x={93} y={26} r={5} fill={lid} />
    </Svg>
  );
}

export function CrownPicture({ tone, size }: PictureProps) {
  const { body, shade, lid, trim, knot } = palettes[tone];
  return (
    <Svg width={size} height={size} viewBox={viewBoxOf(size)}>
      <Rect x={24} y={84} width={72} height={17} rx={8.5} fill={body} />
      <Rect x={30} y={84} width={60} height={7} rx={3.5} fill={shade} />
      <Path
        d="M34 80 28 49l18 13 14-23 14 23 18-13-6 31Z"
        fill={trim}
        stroke={trim}
        strokeWidth={3}
        strokeLinejoin="round"
      />
      <Rect x={31} y={78} width={58} height={9} rx={3} fill={knot} />
      <Circle cx={28} cy={47} r={4.5} fill={lid} />
      <Circle cx={60} cy={36} r={5.5} fill={lid} />
      <Circle cx={92} cy={47} r={4.5} fill={lid} />
      <Path d="m60 59 6 8-6 8-6-8Z" fill={body} />
      <Sparkle x={40} y={28} r={6} fill={trim} />
      <Sparkle x={83} y={29} r={4} fill={trim} />
    </Svg>
  );
}

/** The grand card's ground: a glow with coins, kept to the edges so that the texts stay readable. */
export function GrandArtwork({ expanded }: { expanded: boolean }) {
  return (
    <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill}>
      <Svg width="100%" height="100%" viewBox="0 0 343 156" preserveAspectRatio="xMaxYMax meet">
        <G transform={expanded ? "translate(171 250)" : "translate(320 215)"} fill={PURPLE}>
          <Circle r={expanded ? 240 : 190} opacity={0.14} />
          <Circle r={expanded ? 190 : 145} opacity={0.18} />
          <Circle r={expanded ? 140 : 100} opacity={0.22} />
        </G>
        <Coin x={326} y={143} r={22} tilt={14} />
        <Coin x={292} y={148} r={13} tilt={-18} />
        {expanded ? (
          <>
            <Coin x={14} y={145} r={20} tilt={-16} />
            <Coin x={45} y={151} r={11} tilt={20} />
            <Sparkle x={22} y={24} r={7} />
            <Sparkle x={322} y={14} r={6} fill={PINK} />
          </>
        ) : (
          <Sparkle x={280} y={122} r={6} />
        )}
      </Svg>
    </View>
  );
}
