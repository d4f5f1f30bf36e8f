import { useState, type ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { cn } from "@/core/classNames";
import { Gradient } from "@/ui/Gradient";

const GROUND = "rgba(52,58,64,1)";
const CLEAR = "rgba(52,58,64,0)";
/** An edge fades once more than this many points are hidden behind it. */
const FADE_THRESHOLD = 4;

interface FadingStripProps {
  contentClassName: string;
  children: ReactNode;
}

/** A dark row that scrolls sideways. An edge fades where there is more to scroll to. */
export function FadingStrip({ contentClassName, children }: FadingStripProps) {
  const [offset, setOffset] = useState(0);
  const [width, setWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  return (
    <View className="self-stretch overflow-hidden rounded-2xl" style={{ backgroundColor: GROUND }}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => setOffset(nativeEvent.contentOffset.x)}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        onContentSizeChange={setContentWidth}
        contentContainerClassName={cn("grow py-3", contentClassName)}
      >
        {children}
      </ScrollView>
      {offset > FADE_THRESHOLD && <Fade side="left" />}
      {width > 0 && contentWidth - width - offset > FADE_THRESHOLD && <Fade side="right" />}
    </View>
  );
}

const Fade = ({ side }: { side: "left" | "right" }) => (
  <Gradient
    pointerEvents="none"
    colors={side === "left" ? [GROUND, CLEAR] : [CLEAR, GROUND]}
    className={cn("absolute inset-y-0 w-6", side === "left" ? "left-0" : "right-0")}
  />
);
