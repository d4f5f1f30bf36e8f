import {
  memo,
  useEffect,
  useImperativeHandle,
  useReducer,
  useRef,
  useState,
  type ReactNode,
  type Ref,
} from "react";
import { View, type StyleProp, type ViewStyle } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
  type SharedValue,
} from "react-native-reanimated";
import { scheduleOnRN, scheduleOnUI } from "react-native-worklets";

/** Lengths are points; scales and opacities are lost from one card to the next behind it. */
const defaults = {
  CARD_HEIGHT: 100,
  STACK_SIZE: 3,
  STACK_OFFSET: 36,
  SCALE_STEP: 0.08,
  OPACITY_STEP: 0.01,
  THRESHOLD_RATIO: 0.45,
  PUSH_SCALE: 0.01,
};

export interface StackedVerticalCarouselProps<Item> {
  data?: readonly Item[] | undefined;
  /** `place` counts from the front card, which is 0. */
  renderCard: (item: Item, place: number) => ReactNode;
  height?: number | undefined;
  stackSize?: number | undefined;
  stackOffset?: number | undefined;
  scaleStep?: number | undefined;
  opacityStep?: number | undefined;
  /** The part of a card's height that a finger travels to bring the next card to the front. */
  advanceThresholdRatio?: number | undefined;
  /** By how much the whole pile has grown when the next card has come to the front. */
  pushScale?: number | undefined;
  style?: StyleProp<ViewStyle>;
  /** Hears the new front item's index. */
  onAdvance?: ((index: number) => void) | undefined;
  autoPlay?: boolean | undefined;
  autoPlayInterval?: number | undefined;
  pauseOnInteraction?: boolean | undefined;
  ref?: Ref<StackedVerticalCarouselHandle> | undefined;
}

export interface StackedVerticalCarouselHandle {
  next: () => void;
  previous: () => void;
  goTo: (index: number) => void;
  getCurrentIndex: () => number;
  pause: () => void;
  resume: () => void;
}

/**
 * A pile of cards that moves on by one, with a flick upwards or with time.
 *
 * Fingers and animations live on another thread than the cards' contents, and neither waits for the
 * other. So each card keeps the number it came with, and its place in the pile is that number less
 * `turn`, the count of cards that have left. The animation that lifts a card away ends by raising
 * `turn`: that very frame shows the next card at rest in front, and React clears up when it can.
 */
export function StackedVerticalCarousel<Item>({
  data = [],
  renderCard,
  height = defaults.CARD_HEIGHT,
  stackSize = defaults.STACK_SIZE,
  stackOffset = defaults.STACK_OFFSET,
  scaleStep = defaults.SCALE_STEP,
  opacityStep = defaults.OPACITY_STEP,
  advanceThresholdRatio = defaults.THRESHOLD_RATIO,
  pushScale = defaults.PUSH_SCALE,
  style,
  onAdvance,
  autoPlay = false,
  autoPlayInterval = 3000,
  pauseOnInteraction = true,
  ref,
}: StackedVerticalCarouselProps<Item>) {
  const count = data.length;
  const pile = useRef({ turn: 0, front: 0 }).current;
  const [, redraw] = useReducer((draws: number) => draws + 1, 0);
  const latest = useRef({ count, onAdvance });
  latest.current = { count, onAdvance };

  const show = (front: number) => {
    pile.front = front;
    redraw();
    setTimeout(() => latest.current.onAdvance?.(front));
  };
  const neighbour = (step: 1 | -1) => {
    const { count } = latest.current;
    return count && (pile.front + step + count) % count;
  };
  const advance = () => {
    pile.turn++;
    show(neighbour(1));
  };

  const turn = useSharedValue(0);
  const lift = useSharedValue(0);
  const progress = useSharedValue(0);
  const dragging = useSharedValue(false);
  const caughtAt = useSharedValue(0);

  const liftAway = (duration: number) => {
    "worklet";
    lift.value = withTiming(-stackOffset, { duration }, (finished) => {
      if (!finished) return;
      turn.value += 1;
      lift.value = 0;
      progress.value = 0;
      scheduleOnRN(advance);
    });
  };
  const next = () =>
    scheduleOnUI(() => {
      "worklet";
      if (dragging.value) return;
      // This comes first: with reduced motion the lift ends at once, and sets the progress back.
      progress.value = withTiming(1, { duration: 300 });
      liftAway(300);
    });

  const reach = height * advanceThresholdRatio;
  const drag = Gesture.Pan()
    .activeOffsetY(-10)
    .onStart(() => {
      dragging.value = pauseOnInteraction;
      // A card that is already on its way goes on from where it is.
      caughtAt.value = -progress.value * reach;
      cancelAnimation(lift);
      cancelAnimation(progress);
    })
    .onUpdate(({ translationY }) => {
      const travel = Math.min(0, caughtAt.value + translationY);
      lift.value = Math.max(-stackOffset, travel);
      progress.value = Math.min(1, -travel / reach);
    })
    .onEnd((_, lifted) => {
      dragging.value = false;
      if (lifted && progress.value > 0.5) {
        liftAway(180);
      } else {
        lift.value = withSpring(0, { damping: 16, stiffness: 180, mass: 1 });
        progress.value = withTiming(0, { duration: 160 });
      }
    });

  const [paused, setPaused] = useState(false);
  const playing = autoPlay && !paused && count > 0;
  const play = useRef(next);
  play.current = next;
  useEffect(() => {
    if (!playing) return;
    play.current();
    const timer = setInterval(() => play.current(), autoPlayInterval);
    return () => clearInterval(timer);
  }, [playing, autoPlayInterval, count, stackOffset, pauseOnInteraction]);

  useImperativeHandle(ref, () => ({
    next,
    previous: () => show(neighbour(-1)),
    goTo: (index) => {
      if (index >= 0 && index < count) show(index);
    },
    getCurrentIndex: () => pile.front,
    pause: () => setPaused(true),
    resume: () => setPaused(false),
  }));

  const push = useAnimatedStyle(() => ({
    transform: [{ scale: 1 + progress.value * pushScale }],
  }));

  const seen = Math.min(stackSize, count);
  const look = { height, stackOffset, scaleStep, opacityStep, turn, lift, progress };
  // One card more than are seen waits at the back, ready for the frame in which the front card has left.
  const places = count ? Array.from({ length: seen + 1 }, (_, i) => seen - i) : [];
  return (
    // In the browser a finger that moves down scrolls the page.
    <GestureDetector gesture={drag} touchAction="pan-up">
      <View style={[{ flex: 1, paddingTop: 16 }, style]}>
        <Animated.View style={[{ flex: 1 }, push]}>
          {places.map((place) => (
            <StackCardSlot
              key={pile.turn + place}
              number={pile.turn + place}
              item={data[(pile.front + place) % count]!}
              place={place}
              seen={seen}
              // A single card is followed by itself, which it doesn't meet on the way.
              fadesIn={count > 1}
              renderCard={renderCard}
              {...look}
            />
          ))}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

/** Redrawn only when its properties change. */
export const StackedVerticalCarouselMemo = memo(
  StackedVerticalCarousel,
) as typeof StackedVerticalCarousel;

interface StackCardSlotProps<Item> {
  number: number;
  item: Item;
  place: number;
  seen: number;
  fadesIn: boolean;
  renderCard: (item: Item, place: number) => ReactNode;
  height: number;
  stackOffset: number;
  scaleStep: number;
  opacityStep: number;
  turn: SharedValue<number>;
  lift: SharedValue<number>;
  progress: SharedValue<number>;
}

function Slot<Item>({
  number,
  item,
  place,
  seen,
  fadesIn,
  renderCard,
  height,
  stackOffset,
  scaleStep,
  opacityStep,
  turn,
  lift,
  progress,
}: StackCardSlotProps<Item>) {
  const style = useAnimatedStyle(() => {
    const p = progress.value;
    const depth = number - turn.value;
    let opacity = Math.min(1, Math.max(0, 1 - depth * opacityStep) + p * opacityStep);
    if (depth < 0) opacity = 0;
    else if (depth === 0) opacity = 1 - p;
    else if (depth >= seen) opacity = fadesIn ? p : 0;
    return {
      opacity,
      transform: [
        { translateY: depth > 0 ? (depth - p) * stackOffset : lift.value },
        { scale: 1 - (depth - p) * scaleStep },
      ],
    };
  });
  const waits = place >= seen;
  return (
    <Animated.View
      aria-hidden={waits}
      pointerEvents={waits ? "none" : "auto"}
      style={[{ position: "absolute", top: 0, left: 0, right: 0, height }, style]}
    >
      {renderCard(item, place)}
    </Animated.View>
  );
}

const StackCardSlot = memo(Slot) as typeof Slot;
