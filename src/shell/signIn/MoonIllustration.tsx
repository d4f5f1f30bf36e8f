import { useId } from "react";
import { Circle, ClipPath, Defs, G, Path, Rect, Svg, type SvgProps } from "react-native-svg";

const dots = (places: [cx: number, cy: number, r: number][]) =>
  places.map(([cx, cy, r]) => <Circle key={`${cx} ${cy}`} cx={cx} cy={cy} r={r} />);

/** A paper plane on its way around the moon. It keeps its shape at any width. */
export function MoonIllustration(props: SvgProps) {
  // SVG ids are global in a browser, and this drawing can appear twice on a page.
  const sky = useId();
  return (
    <Svg viewBox="0 0 280 232" fill="none" aria-hidden {...props}>
      <Defs>
        <ClipPath id={sky}>
          <Circle cx={140} cy={114} r={112} />
        </ClipPath>
      </Defs>
      <Circle cx={140} cy={114} r={112} fill="#4c48ff" />
      <G clipPath={`url(#${sky})`}>
        <Circle cx={126} cy={110} r={92} fill="#5a57ff" />
        <Circle cx={126} cy={110} r={74} fill="#6966ff" />
        <Circle cx={126} cy={110} r={56} fill="#ffbe0b" />
        <Path d="M157 63a56 56 0 1 1-76 80a64 64 0 0 0 76-80Z" fill="#f2b108" />
        <G fill="#e3a306">
          {dots([
            [106, 90, 11],
            [137, 82, 5.5],
            [95, 120, 5],
            [132, 124, 14],
            [110, 146, 6.5],
          ])}
        </G>
        <G fill="#2e2bb5">
          {dots([
            [84, 210, 34],
            [130, 220, 40],
            [184, 212, 36],
            [226, 212, 30],
          ])}
        </G>
      </G>
      <Path
        d="M70 176C120 190 184 164 200 94"
        stroke="#fff"
        strokeWidth={3}
        strokeLinecap="round"
        strokeDasharray="0.1 9"
      />
      <Path
        d="M222 46L172 66L190 76ZM222 46L194 79L199 96Z"
        fill="#fff"
        stroke="#fff"
        strokeWidth={3}
        strokeLinejoin="round"
      />
      <Path d="M222 46L190 76L192 92L199 83Z" fill="#adb5bd" />
      <G fill="#ecebff">
        {dots([
          [44, 202, 16],
          [68, 192, 22],
          [94, 202, 16],
          [190, 212, 14],
          [212, 202, 20],
          [236, 211, 15],
        ])}
        <Rect x={28} y={196} width={82} height={22} rx={11} />
        <Rect x={176} y={206} width={75} height={20} rx={10} />
      </G>
      <G fill="#fff">
        <Path d="M62 74q1.5 7.5 9 9q-7.5 1.5-9 9q-1.5-7.5-9-9q7.5-1.5 9-9Z" />
        <Path d="M224 122q1.3 6.7 8 8q-6.7 1.3-8 8q-1.3-6.7-8-8q6.7-1.3 8-8Z" />
        {dots([
          [94, 34, 2.5],
          [46, 130, 2.5],
          [146, 20, 2],
          [206, 162, 2.5],
          [188, 34, 2],
        ])}
      </G>
    </Svg>
  );
}
