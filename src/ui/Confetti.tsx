import { memo, useEffect, useRef, useState } from "react";
import { View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { useScreenSize } from "@/device/screenSize";
import { AnimatedView } from "./AnimatedView";

interface ConfettiConfig {
  /** Milliseconds that the fastest particle falls; the slowest takes one second longer. */
  duration: number;
  colors: readonly string[];
  particleCount: number;
}

interface ConfettiProps {
  /** A burst starts whenever this turns true, and stops at once when it turns false. */
  visible?: boolean | undefined;
  config?: Partial<ConfettiConfig> | undefined;
  /** Called once per burst, when it has ended or was stopped. */
  onComplete?: (() => void) | undefined;
}

const defaults: ConfettiConfig = {
  duration: 3000,
  colors: ["#FFD700", "#FF6B6B", "#4ECDC4", "#45B7D1", "#96CEB4", "#FFEAA7", "#DDA0DD", "#98D8C8"],
  particleCount: 50,
};

/** A burst of confetti that falls through its parent view and lets touches through. */
export function Confetti({ visible = true, ...props }: ConfettiProps) {
  return visible ? <Burst {...props} /> : null;
}

function Burst({ config, onComplete }: Omit<ConfettiProps, "visible">) {
  const { height } = useScreenSize();
  const reducedMotion = useReducedMotion();
  const [particles] = useState(() => makeParticles({ ...defaults, ...config }, height));
  const [ended, setEnded] = useState(false);

  const latest = useRef(onComplete);
  latest.current = onComplete;
  useEffect(() => {
    let running = true;
    const finish = () => {
      if (running) latest.current?.();
      running = false;
    };
    const longest = Math.max(0, ...particles.map((particle) => particle.animationDuration));
    const timer = setTimeout(() => {
      setEnded(true);
      finish();
    }, longest);
    return () => {
      clearTimeout(timer);
      finish();
    };
  }, [particles]);

  return ended || reducedMotion ? null : <Particles particles={particles} />;
}

/** Memoised, so that a parent that renders every second doesn't touch the running animations. */
const Particles = memo(function Particles({
  particles,
}: {
  particles: ReturnType<typeof makeParticles>;
}) {
  return (
    <View
      testID="confetti"
      pointerEvents="none"
      className="absolute inset-0 z-[1000] overflow-hidden"
    >
      {particles.map((style, index) => (
        <AnimatedView key={index} style={style} />
      ))}
    </View>
  );
});

const between = (low: number, high: number) => low + Math.random() * (high - low);
const pick = <Item,>(items: readonly Item[]) => items[Math.floor(between(0, items.length))]!;

/** Each particle is a style with a Reanimated CSS animation, which runs without JavaScript. */
function makeParticles({ duration, colors, particleCount }: ConfettiConfig, height: number) {
  const at = (x: number, y: number, degrees: number) => [
    { translateX: x },
    { translateY: y },
    { rotate: `${degrees}deg` },
  ];
  return Array.from({ length: particleCount }, () => {
    const size = between(4, 12);
    return {
      position: "absolute",
      top: -20,
      left: `${between(0, 100)}%`,
      width: size,
      height: size,
      borderRadius: size / 4,
      backgroundColor: pick(colors),
      animationName: {
        from: { opacity: 1, transform: at(0, 0, 0) },
        "70%": { opacity: 1 },
        to: { opacity: 0, transform: at(between(-100, 100), height + 120, between(360, 1080)) },
      },
      animationDuration: duration + between(0, 1000),
      // With a single curve, the particles would fall as one flat band.
      animationTimingFunction: pick(["linear", "ease-in", "ease-out", "ease-in-out"] as const),
      animationFillMode: "forwards",
    } as const;
  });
}
