import { Circle, Ellipse, Path, Rect, Svg } from "react-native-svg";

const frame = { width: 88, height: 88, viewBox: "0 0 88 88", fill: "none", "aria-hidden": true };
const line = { strokeWidth: 3, strokeLinecap: "round", strokeLinejoin: "round" } as const;

export function HighInterestIllustration() {
  return (
    <Svg {...frame}>
      <Rect x={12} y={56} width={16} height={20} rx={4} fill="#fff" />
      <Rect x={36} y={44} width={16} height={32} rx={4} fill="#4C48FF" opacity={0.45} />
      <Rect x={60} y={30} width={16} height={46} rx={4} fill="#4C48FF" />
      <Path d="m13 43 18-16 10 6 23-21M53 11h12v12" stroke="#2E2BB5" {...line} />
    </Svg>
  );
}

export function SmartSavingsIllustration() {
  return (
    <Svg {...frame}>
      <Ellipse cx={44} cy={79} rx={26} ry={3} fill="#4C48FF" opacity={0.14} />
      <Circle cx={44} cy={16} r={10} fill="#FFBE0B" />
      <Path d="M44 12v8" stroke="#8A5A00" {...line} />
      <Rect x={18} y={36} width={52} height={41} rx={12} fill="#4C48FF" />
      <Rect x={24} y={29} width={40} height={9} rx={4} fill="#2E2BB5" />
      <Circle cx={44} cy={57} r={12} fill="#fff" />
      <Path d="m38.5 57.5 4 4 7-8" stroke="#4C48FF" {...line} />
    </Svg>
  );
}
