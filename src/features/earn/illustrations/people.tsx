import { Circle, G, Path, Rect } from "react-native-svg";
import { PINK, PURPLE, YELLOW, Sparkle } from "@/ui/festiveArt";
import { Coin, drawing } from "./shapes";

const people = {
  first: { shirt: "#4C48FF", skin: "#F6C9A8", hair: "#343A40" },
  second: { shirt: PINK, skin: "#B9784F", hair: "#212529" },
  third: { shirt: YELLOW, skin: "#EAB48A", hair: "#8A5A00" },
};

interface BustProps {
  person: keyof typeof people;
  x: number;
  y: number;
  scale: number;
}

/** Head and shoulders, 48 wide and 60 high, standing on the point given. */
function Bust({ person, x, y, scale }: BustProps) {
  const { shirt, skin, hair } = people[person];
  return (
    <G transform={`translate(${x} ${y}) scale(${scale})`}>
      {person === "second" && <Circle cx={0} cy={-43} r={18} fill={hair} />}
      <Path d="M-24-3c0-14 10-21 24-21s24 7 24 21q0 3-3 3h-42q-3 0-3-3Z" fill={shirt} />
      <Rect x={-5} y={-32} width={10} height={13} rx={5} fill={skin} />
      <Circle cx={0} cy={-41} r={14} fill={skin} />
      <Path d="M-14.5-41a14.5 16 0 0 1 29 0q-4-3-7-8-9 7-22 8Z" fill={hair} />
      <Circle cx={-5} cy={-39} r={1.4} fill="#212529" />
      <Circle cx={5} cy={-39} r={1.4} fill="#212529" />
      <Path
        d="M-4-34q4 4 8 0"
        fill="none"
        stroke="#212529"
        strokeWidth={1.4}
        strokeLinecap="round"
      />
    </G>
  );
}

export const FriendsArt = drawing(
  <>
    <Circle cx={60} cy={60} r={54} fill="#ECEBFF" />
    <Bust person="second" x={33} y={88} scale={0.8} />
    <Bust person="third" x={87} y={88} scale={0.8} />
    <Bust person="first" x={60} y={96} scale={1} />
    <Sparkle x={92} y={24} r={8} />
    <Sparkle x={26} y={26} r={5} fill={PURPLE} />
  </>,
);

export const AddressBookArt = drawing(
  <>
    <Circle cx={60} cy={60} r={54} fill="#ECEBFF" />
    {[PINK, YELLOW, "#34C759"].map((fill, index) => (
      <Rect key={fill} x={80} y={32 + 16 * index} width={14} height={12} rx={3} fill={fill} />
    ))}
    <Rect x={30} y={22} width={58} height={76} rx={8} fill="#4C48FF" />
    <Path d="M38 22h2v76h-2a8 8 0 0 1-8-8V30a8 8 0 0 1 8-8Z" fill="#2E2BB5" />
    <Rect x={47} y={32} width={34} height={38} rx={6} fill="#fff" />
    <Bust person="third" x={64} y={68} scale={0.56} />
    <Path d="M52 79h24M57 87h14" stroke="#ECEBFF" strokeWidth={3} strokeLinecap="round" />
    <Sparkle x={16} y={40} r={7} />
  </>,
);

/** Two friends with the points that both of them get. */
export const InviteArt = drawing(
  <>
    <Circle cx={100} cy={66} r={54} fill="#fff" opacity={0.6} />
    <Path
      d="M66 44q34-42 68 0"
      fill="none"
      stroke={PURPLE}
      strokeWidth={2}
      strokeLinecap="round"
      strokeDasharray="1 6"
    />
    <Bust person="first" x={54} y={116} scale={1.15} />
    <Bust person="second" x={146} y={116} scale={1.15} />
    <Coin x={100} y={26} r={16} />
    <Coin x={94} y={70} r={9} />
    <Coin x={107} y={91} r={7} />
    <Sparkle x={24} y={36} r={8} />
    <Sparkle x={176} y={30} r={7} fill={PINK} />
    <Sparkle x={186} y={74} r={4} fill={PURPLE} />
  </>,
  "0 0 200 130",
);
