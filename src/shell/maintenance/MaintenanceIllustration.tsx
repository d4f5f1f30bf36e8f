import { Circle, ClipPath, Defs, G, Path, Rect, Svg } from "react-native-svg";

/** The splash screen's moon behind a scaffold. */
export function MaintenanceIllustration({ width }: { width: number }) {
  return (
    <Svg width={width} height={(width * 232) / 280} viewBox="0 0 280 232" fill="none" aria-hidden>
      <Defs>
        <ClipPath id="maintenanceSky">
          <Circle cx={140} cy={116} r={108} />
        </ClipPath>
      </Defs>
      <Circle cx={140} cy={116} r={108} fill="#ecebff" />
      <G clipPath="url(#maintenanceSky)" fill="#dad8ff">
        <Circle cx={66} cy={228} r={40} />
        <Circle cx={140} cy={240} r={46} />
        <Circle cx={214} cy={228} r={42} />
      </G>
      <Circle cx={140} cy={92} r={56} fill="#ffbe0b" />
      <Path d="M171 45a56 56 0 1 1-76 80a64 64 0 0 0 76-80Z" fill="#f2b108" />
      <G fill="#e3a306">
        <Circle cx={113} cy={84} r={10} />
        <Circle cx={136} cy={56} r={5} />
        <Circle cx={170} cy={112} r={9} />
        <Circle cx={106} cy={112} r={5} />
      </G>
      <G transform="translate(154 78) rotate(38)" fill="#fff">
        <Rect x={-6.5} y={4} width={13} height={58} rx={6.5} />
        <Path d="M-9-25a19 19 0 1 0 18 0v14a9 9 0 0 1-18 0Z" />
      </G>
      <G stroke="#2e2bb5" strokeLinecap="round">
        <Path d="M72 204V72M208 204V72" strokeWidth={7} />
        <Path d="M74 200L206 154M206 200L74 154" strokeWidth={4} />
      </G>
      <Rect x={56} y={142} width={168} height={13} rx={6.5} fill="#4c48ff" />
      <Rect x={56} y={199} width={168} height={13} rx={6.5} fill="#4c48ff" />
      <Path d="M50 92q1.7 8.3 10 10q-8.3 1.7-10 10q-1.7-8.3-10-10q8.3-1.7 10-10Z" fill="#ffbe0b" />
      <Circle cx={226} cy={82} r={6} fill="#4c48ff" />
      <Circle cx={232} cy={116} r={3.5} fill="#34c759" />
    </Svg>
  );
}
