import { Path } from "react-native-svg";

/* What the drawings of draws, prizes and missions have in common. */

export const PINK = "#FF006E";
export const PURPLE = "#8338EC";
export const DEEP_PURPLE = "#6423C4";
export const YELLOW = "#FFBE0B";
export const AMBER = "#E69A00";

/** A shape's centre and radius. */
export interface Spot {
  x: number;
  y: number;
  r: number;
}

export const Sparkle = ({ x, y, r, fill = YELLOW }: Spot & { fill?: string }) => (
  <Path
    d="M0-10Q1.5-1.5 10 0 1.5 1.5 0 10-1.5 1.5-10 0-1.5-1.5 0-10Z"
    transform={`translate(${x} ${y}) scale(${r / 10})`}
    fill={fill}
  />
);
