import { Circle, Path } from "react-native-svg";
import { Canvas, Halo, Layer } from "@/features/luckydraw/illustrations/shapes";
import { EmptyState as EmptyContent } from "@/ui/EmptyState";
import { Sparkle } from "@/ui/festiveArt";

const quietBell = (
  <Canvas>
    <Layer>
      <Halo fill="#ECEBFF" />
      <Circle cx={60} cy={88} r={9} fill="#2E2BB5" />
      <Circle cx={60} cy={30} r={5} fill="#2E2BB5" />
      <Path
        d="M60 32c14 0 22 11 22 24v13l7 11c2 3 0 6-3 6H34c-3 0-5-3-3-6l7-11V56c0-13 8-24 22-24Z"
        fill="#4C48FF"
      />
      <Path
        d="M46 56c0-7 3-12 8-15"
        fill="none"
        stroke="#fff"
        strokeWidth={3}
        strokeLinecap="round"
      />
      <Sparkle x={94} y={38} r={7} />
      <Sparkle x={24} y={52} r={4} fill="#4C48FF" />
    </Layer>
  </Canvas>
);

export function EmptyState({
  message = "No notifications yet",
  subMessage = "When you receive updates relating to referrals or your timed offers, they'll appear here.",
}) {
  return <EmptyContent illustration={quietBell} title={message} message={subMessage} />;
}
