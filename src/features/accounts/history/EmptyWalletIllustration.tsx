import { Circle, Ellipse, Path, Rect, Svg } from "react-native-svg";

export function EmptyWalletIllustration({ size = 96 }: { size?: number }) {
  return (
    <Svg width={size} height={size} viewBox="0 0 96 96" fill="none" aria-hidden>
      <Circle cx={48} cy={48} r={44} fill="#ECEBFF" />
      <Ellipse cx={48} cy={75} rx={25} ry={3} fill="#4C48FF" opacity={0.14} />
      <Path d="M25 37 58 24.5a4 4 0 0 1 5.2 2.4L67 37Z" fill="#2E2BB5" />
      <Rect x={21} y={35} width={54} height={37} rx={8} fill="#4C48FF" />
      <Path d="M27 42h42" stroke="#fff" strokeOpacity={0.45} strokeDasharray="3 3" />
      <Path d="M63 47h12a3 3 0 0 1 3 3v9a3 3 0 0 1-3 3H63a7.5 7.5 0 0 1 0-15Z" fill="#fff" />
      <Circle cx={64} cy={54.5} r={2.5} fill="#4C48FF" />
      <Path
        d="M75 20v7M71.5 23.5h7M19 24v4M17 26h4"
        stroke="#4C48FF"
        strokeWidth={1.5}
        strokeLinecap="round"
      />
    </Svg>
  );
}
