import { LinearGradient } from "expo-linear-gradient";
import { cssInterop } from "nativewind";
import { type PropsOf } from "./props";

cssInterop(LinearGradient, { className: "style" });

/** The colours of draws, prizes and missions. Never used for sending, cards or balances. */
export const PLAY_GRADIENT = ["#FF006E", "#8338EC"] as const;

/** A view with a linear gradient as its background, from left to right by default. */
export function Gradient({ className = "", ...props }: PropsOf<typeof LinearGradient>) {
  return (
    <LinearGradient
      start={{ x: 0, y: 0.5 }}
      end={{ x: 1, y: 0.5 }}
      className={className}
      {...props}
    />
  );
}
