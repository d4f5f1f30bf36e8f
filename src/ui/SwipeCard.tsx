import { useImperativeHandle, useRef, useState, type ReactNode, type Ref } from "react";
import { StyleSheet, View } from "react-native";
import {
  useAnimatedStyle,
  useDerivedValue,
  useReducedMotion,
  withSpring,
  type SharedValue,
  type WithSpringConfig,
} from "react-native-reanimated";
import { announce } from "@/device/announce";
import { useScreenSize } from "@/device/screenSize";
import { AnimatedView } from "./AnimatedView";
import { IcGift } from "./icons/icGift";
import { Inert } from "./Inert";
import { NotchedCardBackground } from "./NotchedCardBackground";
import { SWIPE_SPRING, SwipeSlider, type SwipeSliderHandle } from "./SwipeSlider";
import { ThemedText } from "./ThemedText";

const WIDTH = 343;
const HEIGHT = 380;

export interface SwipeCardHandle {
  /** Turns the card back and lets the user swipe again, after a failed action. */
  reset: () => void;
  /** Shows the other face and does nothing else. */
  flip: () => void;
}

interface SwipeCardProps {
  /** The front face above the slider. */
  children: ReactNode;
  /** The text in the slider, which is also its name for screen readers. */
  label: string;
  waitingTitle: string;
  waitingText: string;
  /** Called once per completed swipe, as the card starts to turn. */
  onSwipe: () => unknown;
  notchYRatio?: number | undefined;
  /** How the thumb returns on `reset`. */
  resetSpring?: { damping: number; stiffness?: number } | undefined;
  disabled?: boolean | undefined;
  ref?: Ref<SwipeCardHandle> | undefined;
}

/** A ticket with a slider. A full swipe turns it over to a waiting face and starts the action. */
export function SwipeCard({
  children,
  label,
  waitingTitle,
  waitingText,
  onSwipe,
  notchYRatio = 0.5,
  resetSpring,
  disabled = false,
  ref,
}: SwipeCardProps) {
  const width = Math.min(WIDTH, useScreenSize().width - 16);
  const slider = useRef<SwipeSliderHandle>(null);
  const [isFlipped, setFlipped] = useState(false);
  const angle = useDerivedValue<number>(() => withSpring(isFlipped ? 180 : 0, SWIPE_SPRING));

  useImperativeHandle(ref, () => ({
    reset: () => {
      setFlipped(false);
      slider.current?.reset({ ...SWIPE_SPRING, ...resetSpring } satisfies WithSpringConfig);
    },
    flip: () => setFlipped((flipped) => !flipped),
  }));

  const triggerCardFlip = () => {
    setFlipped(true);
    announce(`${waitingTitle} ${waitingText}`);
    void onSwipe();
  };

  const face = { angle, width, notchYRatio };
  return (
    <View style={{ width, height: HEIGHT, alignSelf: "center" }}>
      <Face {...face} offset={180} facesUser={isFlipped}>
        <View className="flex-1 items-center justify-center gap-2 px-6">
          <View className="mb-4 size-20 items-center justify-center rounded-full bg-primary-100">
            <IcGift className="size-10 text-primary-500" />
          </View>
          <ThemedText type="Heading/SM/Semi-bold" className="text-center text-neutral-900">
            {waitingTitle}
          </ThemedText>
          <ThemedText className="text-center text-neutral-600">{waitingText}</ThemedText>
          <WaitingDots pulsing={isFlipped} />
        </View>
      </Face>
      <Face {...face} offset={0} facesUser={!isFlipped}>
        <View className="flex-1 items-center justify-center px-6 pt-6">{children}</View>
        <View className="items-center pb-8 pt-4">
          <SwipeSlider
            ref={slider}
            label={label}
            disabled={disabled}
            onComplete={triggerCardFlip}
          />
        </View>
      </Face>
    </View>
  );
}

interface FaceProps {
  angle: Readonly<SharedValue<number>>;
  /** The face's rotation, in degrees, while the card is not flipped. */
  offset: number;
  facesUser: boolean;
  width: number;
  notchYRatio: number;
  children: ReactNode;
}

function Face({ angle, offset, facesUser, width, notchYRatio, children }: FaceProps) {
  const turn = useAnimatedStyle(() => {
    const degrees = angle.value + offset;
    return {
      // `backfaceVisibility` is unreliable on Android for views with children.
      opacity: Math.cos((degrees * Math.PI) / 180) > 0 ? 1 : 0,
      transform: [{ perspective: 1000 }, { rotateY: `${degrees}deg` }],
    };
  });
  return (
    <AnimatedView
      pointerEvents={facesUser ? "auto" : "none"}
      style={[StyleSheet.absoluteFill, shadow, turn]}
    >
      <NotchedCardBackground width={width} height={HEIGHT} notchYRatio={notchYRatio} />
      <Inert when={!facesUser}>{children}</Inert>
    </AnimatedView>
  );
}

/** The negative spread keeps the shadow out of the notches. */
const shadow = { borderRadius: 16, boxShadow: "0 16px 24px -12px rgba(33, 37, 41, 0.25)" };

const pulse = {
  animationName: { from: { opacity: 0.3 }, to: { opacity: 1 } },
  animationDuration: 600,
  animationDirection: "alternate",
  animationIterationCount: "infinite",
} as const;

const dot = { width: 8, height: 8, borderRadius: 4, backgroundColor: "#4c48ff", opacity: 0.3 };

function WaitingDots({ pulsing }: { pulsing: boolean }) {
  const reducedMotion = useReducedMotion();
  return (
    <View className="mt-4 flex-row gap-2">
      {[0, 200, 400].map((delay) => (
        <AnimatedView
          key={delay}
          style={[dot, pulsing && { ...pulse, animationDelay: reducedMotion ? 0 : delay }]}
        />
      ))}
    </View>
  );
}
