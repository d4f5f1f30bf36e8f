import type { ComponentType, ReactNode } from "react";
import { Circle, G, Svg, type SvgProps } from "react-native-svg";
import { AMBER, Sparkle, YELLOW, type Spot } from "@/ui/festiveArt";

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

export const Coin = ({ x, y, r }: Spot) => (
  <G>
    <Circle cx={x} cy={y} r={r} fill={AMBER} />
    <Circle cx={x} cy={y} r={r * 0.8} fill={YELLOW} />
    <Sparkle x={x} y={y} r={r * 0.55} fill="#FFF4D6" />
  </G>
);
