import type { ComponentType, ReactNode } from "react";
import { Circle, G, Path, Svg, type SvgProps } from "react-native-svg";

export const PINK = "#FF006E";
export const PURPLE = "#8338EC";
export const YELLOW = "#FFBE0B";
export const AMBER = "#E69A00";

export type Drawing = ComponentType<SvgProps>;

/** Makes a decorative drawing that scales to the `width` and `height` it is given. */
export const drawing = (content: ReactNode, viewBox = "0 0 120 120"): Drawing =>
  function Illustration(props) {
    return (
      <Svg viewBox={viewBox} aria-hidden {...props}>
        {content}
      </Svg>
    );
  };

interface Spot {
  x: number;
  y: number;
  r: number;
}

export const Sparkle = ({ x, y, r, fill = YELLOW }: Spot & { fill?: string }) => (
  <Path
    transform={`translate(${x} ${y}) scale(${r / 10})`}
    d="M0-10Q1.5-1.5 10 0 1.5 1.5 0 10-1.5 1.5-10 0-1.5-1.5 0-10Z"
    fill={fill}
  />
);

export const Coin = ({ x, y, r }: Spot) => (
  <G>
    <Circle cx={x} cy={y} r={r} fill={AMBER} />
    <Circle cx={x} cy={y} r={r * 0.8} fill={YELLOW} />
    <Sparkle x={x} y={y} r={r * 0.55} fill="#FFF4D6" />
  </G>
);
