import { BlurView } from "expo-blur";
import { cssInterop } from "nativewind";
import { type PropsOf } from "./props";

cssInterop(BlurView, { className: "style" });

/** Blurs what lies behind it. Android draws a translucent tint instead. */
export function Blur({ className = "", ...props }: PropsOf<typeof BlurView>) {
  return <BlurView className={className} {...props} />;
}
