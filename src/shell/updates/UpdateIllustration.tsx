import { Circle, ClipPath, Defs, G, Path, Rect, Svg } from "react-native-svg";

/** A phone that is downloading an update. */
export function UpdateIllustration({ width }: { width: number }) {
  return (
    <Svg width={width} height={(width * 232) / 280} viewBox="0 0 280 232" fill="none" aria-hidden>
      <Defs>
        <ClipPath id="updateSky">
          <Circle cx={140} cy={116} r={108} />
        </ClipPath>
      </Defs>
      <Circle cx={140} cy={116} r={108} fill="#ecebff" />
      <G clipPath="url(#updateSky)">
        <Circle cx={74} cy={222} r={40} fill="#dad8ff" />
        <Circle cx={126} cy={232} r={46} fill="#dad8ff" />
        <Circle cx={190} cy={226} r={44} fill="#dad8ff" />
      </G>
      <Rect x={92} y={28} width={96} height={180} rx={18} fill="#2e2bb5" />
      <Rect x={99} y={35} width={82} height={166} rx={12} fill="#fff" />
      <Rect x={126} y={41} width={28} height={6} rx={3} fill="#2e2bb5" />
      <Circle cx={140} cy={110} r={31} fill="#4c48ff" />
      <Path
        d="M140 126V96M127 108l13-13 13 13"
        stroke="#fff"
        strokeWidth={7}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Rect x={111} y={158} width={58} height={8} rx={4} fill="#ecebff" />
      <Rect x={111} y={158} width={40} height={8} rx={4} fill="#34c759" />
      <Rect x={123} y={176} width={34} height={6} rx={3} fill="#dee2e6" />
      <Path d="M54 70q2 11 13 13q-11 2-13 13q-2-11-13-13q11-2 13-13Z" fill="#ffbe0b" />
      <Path
        d="M226 120q1.6 8.4 10 10q-8.4 1.6-10 10q-1.6-8.4-10-10q8.4-1.6 10-10Z"
        fill="#ffbe0b"
      />
      <Circle cx={216} cy={64} r={6} fill="#4c48ff" />
      <Circle cx={62} cy={140} r={5} fill="#4c48ff" />
      <Circle cx={232} cy={88} r={3.5} fill="#34c759" />
    </Svg>
  );
}
