import BottomSheet, {
  BottomSheetScrollView,
  useBottomSheet,
  useBottomSheetInternal,
  type BottomSheetBackdropProps,
} from "@gorhom/bottom-sheet";
import {
  createContext,
  useContext,
  useEffect,
  useImperativeHandle,
  useRef,
  type ReactNode,
  type Ref,
} from "react";
import { Keyboard, Pressable as PlainPressable, StyleSheet, View } from "react-native";
import Animated, { Easing, FadeOut, useAnimatedStyle } from "react-native-reanimated";
import { useSafeAreaFrame, useSafeAreaInsets } from "react-native-safe-area-context";
import { onBackPress } from "@/device/backPress";
import { moveFocus, nameAfterFirstLine } from "@/device/focus";
import { ThemedText } from "../ThemedText";
import { type BottomSheetOptions } from "./modalStack";
import { SheetCloseButton } from "./SheetCloseButton";

interface SheetProps {
  title?: string | undefined;
  /** What a screen reader calls a sheet that has no title. */
  label?: string | undefined;
  options?: BottomSheetOptions | undefined;
  /** The user has closed the sheet: whoever drew it takes it away now. */
  onClose: () => void;
  ref?: Ref<SheetHandle> | undefined;
  children: ReactNode;
}

export interface SheetHandle {
  /** Lets the sheet slide away; `onClose` follows. */
  close: () => void;
  /** Brings back a sheet that is sliding away. */
  expand: () => void;
}

type Frame = Pick<SheetProps, "title" | "onClose"> & { options: BottomSheetOptions };

const slide = { duration: 250, easing: Easing.out(Easing.cubic) };

const FrameContext = createContext<Frame | null>(null);
const useFrame = () => useContext(FrameContext)!;

export function SheetFrame({ title, label, options = {}, onClose, ref, children }: SheetProps) {
  const sheet = useRef<BottomSheet>(null);
  const dialog = useRef<View>(null);
  useImperativeHandle(
    ref,
    () => ({ close: () => sheet.current?.close(), expand: () => sheet.current?.expand() }),
    [],
  );
  const name = title || label;
  useEffect(() => {
    if (!name) nameAfterFirstLine(dialog.current!);
  }, [name]);
  useEffect(() => moveFocus(dialog.current!), []);

  const { height } = useSafeAreaFrame();
  const { top } = useSafeAreaInsets();
  const { enableDynamicSizing = false, enablePanDownToClose = true } = options;

  const back = useRef(onClose);
  back.current = enablePanDownToClose || !options.hideCloseButton ? onClose : () => {};
  useEffect(() => onBackPress(() => back.current()), []);

  const points = options.snapPoints ?? (enableDynamicSizing ? [] : ["25%", "50%", "90%"]);
  const heights = points.map((point) =>
    typeof point === "string" ? (parseFloat(point) / 100) * height : point,
  );

  return (
    <Animated.View
      ref={dialog}
      exiting={FadeOut.duration(150)}
      style={[StyleSheet.absoluteFill, { outlineWidth: 0 }]}
      pointerEvents="box-none"
      role="dialog"
      aria-modal
      aria-label={name}
      tabIndex={-1}
    >
      <FrameContext value={{ title, options, onClose }}>
        <BottomSheet
          ref={sheet}
          index={Math.max(0, Math.min(options.initialSnapIndex ?? 1, heights.length - 1))}
          snapPoints={heights}
          // Room that the sheet leaves free also when the keyboard pushes it up.
          topInset={top}
          enableDynamicSizing={enableDynamicSizing}
          maxDynamicContentSize={0.9 * height}
          animationConfigs={slide}
          enablePanDownToClose={enablePanDownToClose}
          enableOverDrag={options.enableOverDrag ?? true}
          keyboardBehavior={options.keyboardBehavior ?? "interactive"}
          keyboardBlurBehavior={options.keyboardBlurBehavior ?? "restore"}
          // Android no longer makes the window smaller for the keyboard, so the sheet has to rise by itself.
          android_keyboardInputMode="adjustPan"
          handleComponent={options.headComponent ?? Head}
          backdropComponent={options.backdropComponent ?? Backdrop}
          backgroundStyle={{ borderRadius: options.cornerRadius ?? 24 }}
          accessible={false}
          onAnimate={(fromIndex, toIndex, ...positions) => {
            if (fromIndex === -1) sheet.current?.expand();
            options.onAnimate?.(fromIndex, toIndex, ...positions);
          }}
          onClose={onClose}
        >
          <Body>{children}</Body>
        </BottomSheet>
      </FrameContext>
    </Animated.View>
  );
}

function Head() {
  const { title, options, onClose } = useFrame();
  const closeButton = !options.hideCloseButton;
  return (
    <View>
      <View className="h-6 items-center justify-center">
        {(options.showHandle ?? true) && <View className="h-1 w-10 rounded-full bg-neutral-300" />}
      </View>
      {!!title && (
        <ThemedText
          role="heading"
          type="Body/MD/Semi-bold"
          style={{ fontSize: 18, lineHeight: 24 }}
          className={`p-4 text-[#212529] ${closeButton ? "pr-16" : ""}`}
        >
          {title}
        </ThemedText>
      )}
      {closeButton && <SheetCloseButton onPress={onClose} />}
    </View>
  );
}

/** Scrolls where it has to: with large system text even a short sheet outgrows its height. */
function Body({ children }: { children: ReactNode }) {
  const { options } = useFrame();
  const { bottom } = useSafeAreaInsets();
  const { animatedKeyboardState } = useBottomSheetInternal();
  // The library follows the keyboard only for its own text fields; this tells it of any field.
  const follow = (target: number) => animatedKeyboardState.set((state) => ({ ...state, target }));
  return (
    <BottomSheetScrollView
      keyboardShouldPersistTaps="handled"
      bounces={options.scrollable ?? false}
      showsVerticalScrollIndicator={options.scrollable ?? false}
      contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: 8 + bottom }}
    >
      <View onFocus={(event) => follow(event.nativeEvent.target)} onBlur={() => follow(0)}>
        {children}
      </View>
    </BottomSheetScrollView>
  );
}

function Backdrop({ animatedIndex, style }: BottomSheetBackdropProps) {
  const { options } = useFrame();
  const { close } = useBottomSheet();
  const dimmed = useAnimatedStyle(() => ({
    opacity: 0.5 * Math.min(1, Math.max(0, animatedIndex.value + 1)),
  }));
  return (
    <Animated.View style={[style, { backgroundColor: "black" }, dimmed]}>
      <PlainPressable
        style={StyleSheet.absoluteFill}
        accessible={false}
        focusable={false}
        onPress={() => {
          Keyboard.dismiss();
          if (options.enablePanDownToClose) close();
        }}
      />
    </Animated.View>
  );
}
