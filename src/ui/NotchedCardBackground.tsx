import { Path, Svg } from "react-native-svg";

interface NotchedCardBackgroundProps {
  width: number;
  height: number;
  borderRadius?: number | undefined;
  notchRadius?: number | undefined;
  /** The vertical position of the notches, as a fraction of the height. */
  notchYRatio?: number | undefined;
  fill?: string | undefined;
}

/** A ticket-shaped background with a semicircular notch in each side. */
export function NotchedCardBackground({
  width,
  height,
  borderRadius: r = 16,
  notchRadius: n = 10,
  notchYRatio = 0.38,
  fill = "white",
}: NotchedCardBackgroundProps) {
  const y = height * notchYRatio;
  const corner = `A${r} ${r} 0 0 1`;
  const notch = `A${n} ${n} 0 0 0`;
  return (
    <Svg width={width} height={height} style={{ position: "absolute", top: 0, left: 0 }}>
      <Path
        fill={fill}
        d={[
          `M${r} 0 H${width - r} ${corner} ${width} ${r}`,
          `V${y - n} ${notch} ${width} ${y + n}`,
          `V${height - r} ${corner} ${width - r} ${height}`,
          `H${r} ${corner} 0 ${height - r}`,
          `V${y + n} ${notch} 0 ${y - n}`,
          `V${r} ${corner} ${r} 0 Z`,
        ].join(" ")}
      />
    </Svg>
  );
}
