import { View } from "react-native";
import { Path, Rect, Svg } from "react-native-svg";
import { cn } from "@/core/classNames";
import { frameOf, type Size, type Subject } from "./frame";
import { Photo } from "./Photo";

type Frame = ReturnType<typeof frameOf>;

function cornerMarks({ left, top, width, height, radius: r }: Frame) {
  const [right, bottom, arm] = [left + width, top + height, 20];
  return [
    `M${left} ${top + r + arm}v${-arm}a${r} ${r} 0 0 1 ${r} ${-r}h${arm}`,
    `M${right - r - arm} ${top}h${arm}a${r} ${r} 0 0 1 ${r} ${r}v${arm}`,
    `M${right} ${bottom - r - arm}v${arm}a${r} ${r} 0 0 1 ${-r} ${r}h${-arm}`,
    `M${left + r + arm} ${bottom}h${-arm}a${r} ${r} 0 0 1 ${-r} ${-r}v${-arm}`,
  ].join("");
}

function edgeTicks({ left, top, width, height }: Frame) {
  const [x, y] = [left + width / 2, top + height / 2];
  return `M${x} ${top}v12M${x} ${top + height}v-12M${left} ${y}h12M${left + width} ${y}h-12`;
}

interface CaptureFrameProps {
  subject: Subject;
  window: Size;
  /** The taken picture, shown inside the frame. */
  picture: string | undefined;
}

/** Darkens the screen around the frame and draws its border. */
export function CaptureFrame({ subject, window, picture }: CaptureFrameProps) {
  const frame = frameOf(subject, window);
  const { radius, ...box } = frame;
  const { left, top, width, height } = box;
  return (
    <View aria-hidden pointerEvents="none" className="absolute inset-0">
      {!!picture && (
        <View
          className={cn("absolute overflow-hidden", subject === "selfie" && "bg-white")}
          style={{ ...box, borderRadius: radius }}
        >
          <Photo uri={picture} subject={subject} height={height} />
        </View>
      )}
      <View className="absolute inset-0">
        <Svg width={window.width} height={window.height}>
          {!picture && (
            <Path
              d={`M0 0H${window.width}V${window.height}H0ZM${left} ${top}h${width}v${height}h${-width}Z`}
              fillRule="evenodd"
              fill="black"
              fillOpacity={0.6}
            />
          )}
          <Rect
            x={left}
            y={top}
            width={width}
            height={height}
            rx={radius}
            fill="none"
            stroke="white"
            strokeWidth={2}
          />
          {!picture && (
            <Path
              d={subject === "selfie" ? edgeTicks(frame) : cornerMarks(frame)}
              fill="none"
              stroke="white"
              strokeWidth={subject === "selfie" ? 3 : 5}
              strokeLinecap="round"
            />
          )}
        </Svg>
      </View>
    </View>
  );
}
