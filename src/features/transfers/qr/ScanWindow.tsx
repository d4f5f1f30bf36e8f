import { StyleSheet } from "react-native";
import { Path, Svg } from "react-native-svg";

export const scanWindowSize = 289;
export const scanWindowTop = (screenHeight: number) => (screenHeight - scanWindowSize) / 2 - 80;

/** The frame's distance from the window, and the length and radius of its corners. */
const gap = 8;
const arm = 64;
const bend = 16;

/** Dims the camera picture around a square. The square is only a guide: codes are read anywhere. */
export function ScanWindow({ width, height }: { width: number; height: number }) {
  const size = scanWindowSize;
  const left = (width - size) / 2;
  const top = scanWindowTop(height);
  const [x, y, end] = [left - gap, top - gap, size + 2 * gap];
  const straight = arm - bend;
  const corners = [
    `M${x} ${y + arm}v${-straight}q0 ${-bend} ${bend} ${-bend}h${straight}`,
    `M${x + end - arm} ${y}h${straight}q${bend} 0 ${bend} ${bend}v${straight}`,
    `M${x + end} ${y + end - arm}v${straight}q0 ${bend} ${-bend} ${bend}h${-straight}`,
    `M${x + arm} ${y + end}h${-straight}q${-bend} 0 ${-bend} ${-bend}v${-straight}`,
  ];
  return (
    <Svg width={width} height={height} style={StyleSheet.absoluteFill} aria-hidden>
      <Path
        d={`M0 0H${width}V${height}H0zM${left} ${top}h${size}v${size}h${-size}z`}
        fill="rgba(43, 48, 58, 0.85)"
        fillRule="evenodd"
      />
      <Path d={corners.join("")} fill="none" stroke="#fff" strokeWidth={4} strokeLinecap="round" />
    </Svg>
  );
}
