import { View } from "react-native";
import { Circle, Path, Rect, Svg } from "react-native-svg";
import { CardArtwork } from "@/features/card/widgets/CardArtwork";
import { Check } from "@/ui/icons/check";

const primary = "#4C48FF";
const primaryDark = "#2E2BB5";
const primaryLight = "#ECEBFF";
const gold = "#FFBE0B";
const skin = "#F2C9A8";
const ink = "#212529";

const stroke = (colour: string, strokeWidth: number) =>
  ({
    stroke: colour,
    strokeWidth,
    fill: "none",
    strokeLinecap: "round",
    strokeLinejoin: "round",
  }) as const;

const Tick = () => (
  <>
    <Circle cx={73} cy={68} r={12} fill="#34C759" stroke="#F8F9FA" strokeWidth={3} />
    <Path d="m68 68 3.5 3.5 6.5-7" {...stroke("white", 2.5)} />
  </>
);

export const IdIllustration = () => (
  <Svg aria-hidden width={88} height={88} viewBox="0 0 88 88">
    <Rect x={3} y={16} width={78} height={54} rx={8} fill="white" stroke="#DEE2E6" />
    <Path d="M3 24a8 8 0 0 1 8-8h62a8 8 0 0 1 8 8v4H3Z" fill={primary} />
    <Rect x={10} y={35} width={24} height={28} rx={4} fill={primaryLight} />
    <Circle cx={22} cy={45} r={5} fill={primary} />
    <Path d="M13 63v-1a9 9 0 0 1 18 0v1Z" fill={primaryDark} />
    <Path d="M41 39h30" {...stroke("#495057", 3)} />
    <Path d="M41 48h24M41 57h15" {...stroke("#CED4DA", 3)} />
    <Tick />
  </Svg>
);

export const SelfieIllustration = () => (
  <Svg aria-hidden width={88} height={88} viewBox="0 0 88 88">
    <Rect x={13} y={11} width={62} height={66} rx={10} fill={primaryLight} />
    <Path d="M23 77c0-11 9-17 21-17s21 6 21 17Z" fill={primary} />
    <Path d="M39 52h10v9a5 5 0 0 1-10 0Z" fill="#E5B48E" />
    <Rect x={31} y={23} width={26} height={33} rx={13} fill={skin} />
    <Path d="M30 39c-3-13 4-20 14-20s17 7 14 20c-2-3-3-6-4-9-6 3-14 4-21 3Z" fill={ink} />
    <Path d="M39 40v1M49 40v1" {...stroke(ink, 2.5)} />
    <Path d="M40.5 48.5q3.5 1.5 7 0" {...stroke(ink, 1.5)} />
    <Path
      d="M6 22v-6A12 12 0 0 1 18 4h6M64 4h6a12 12 0 0 1 12 12v6M24 84h-6A12 12 0 0 1 6 72v-6"
      {...stroke(primary, 3)}
    />
    <Tick />
  </Svg>
);

const tilted = { transform: [{ rotate: "-5deg" }] };

/** The card with a ribbon around it. */
export const GiftCardIllustration = () => (
  <View aria-hidden className="mt-4 h-[126px] w-[200px]" style={tilted}>
    <CardArtwork />
    <View className="absolute -top-6 left-0">
      <Svg width={200} height={150} viewBox="0 0 200 150">
        <Rect x={104} y={24} width={14} height={126} fill={gold} />
        <Path
          d="M111 25C98 3 78 2 80 15c1 9 17 11 31 10Zm0 0c13-22 33-23 31-10-1 9-17 11-31 10Z"
          {...stroke(gold, 6)}
        />
        <Circle cx={111} cy={25} r={7} fill="#E5A500" />
      </Svg>
    </View>
  </View>
);

/** The card on its way, with a tick. */
export const SubmittedIllustration = () => (
  <View aria-hidden className="h-40 w-[312px] items-center justify-center">
    <View className="absolute inset-0">
      <Svg width={312} height={160} viewBox="0 0 312 160">
        <Path d="M22 62h20M8 84h36M26 106h20" {...stroke("#CED4DA", 4)} />
        <Path d="m280 18 3 9 9 3-9 3-3 9-3-9-9-3 9-3Z" fill={gold} />
        <Circle cx={296} cy={62} r={3.5} fill={primary} />
      </Svg>
    </View>
    <View className="h-[126px] w-[200px]" style={tilted}>
      <CardArtwork />
    </View>
    <View className="absolute bottom-0 right-8 size-14 items-center justify-center rounded-full border-4 border-white bg-success-500">
      <Check strokeWidth={3} className="size-6 text-white" />
    </View>
  </View>
);
