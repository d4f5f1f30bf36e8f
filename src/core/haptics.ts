import { useEffect, useRef } from "react";
import * as device from "@/device/haptics";
import { sleep } from "./async";
import { atomWithAsyncStorage } from "./persistedAtom";
import { AsyncStorageKey } from "./storageKeys";
import { store } from "./store";

export type HapticType =
  "light" | "medium" | "heavy" | "soft" | "rigid" | "success" | "warning" | "error" | "selection";

export interface HapticPatternStep {
  type?: HapticType | undefined;
  /** Milliseconds to wait before the effect. */
  delay?: number | undefined;
}

const preference = atomWithAsyncStorage(AsyncStorageKey.HapticPrefs, { enabled: true });
export const hapticEnabledAtom = preference.fieldAtom("enabled");
export const isHapticHydratedAtom = preference.isHydratedAtom;

// The atom loads from storage only while it has a subscriber, so this one stays for the whole run.
store.sub(hapticEnabledAtom, () => {});
const enabled = () => store.get(hapticEnabledAtom);

function effect(type: HapticType): Promise<void> {
  switch (type) {
    case "selection":
      return device.selection();
    case "success":
    case "warning":
    case "error":
      return device.notice(type);
    default:
      return device.impact(type);
  }
}

/** Effects are not awaited, and the error of a device without haptics is ignored. */
function playAlways(type: HapticType) {
  effect(type).catch(() => {});
}

function play(type: HapticType) {
  if (enabled()) playAlways(type);
}

async function pattern(steps: HapticPatternStep[]) {
  if (!enabled()) return;
  for (const { type, delay } of steps) {
    if (delay) await sleep(delay);
    if (type) play(type);
  }
}

/** The app's haptic effects. None of them throws. */
export const haptic = {
  tap: () => play("light"),
  medium: () => play("medium"),
  heavy: () => play("heavy"),
  soft: () => play("soft"),
  rigid: () => play("rigid"),
  selection: () => play("selection"),
  success: () => play("success"),
  warning: () => play("warning"),
  error: () => play("error"),

  pattern,
  doubleTap: () => pattern([{ type: "light" }, { type: "light", delay: 100 }]),
  buildUp: () =>
    pattern([
      { type: "soft" },
      { type: "light", delay: 100 },
      { type: "medium", delay: 100 },
      { type: "heavy", delay: 100 },
    ]),
  celebrate: () =>
    pattern([
      { type: "medium" },
      { type: "medium", delay: 90 },
      { type: "heavy", delay: 90 },
      { type: "success", delay: 180 },
    ]),
  unlock: () =>
    pattern([
      { type: "rigid" },
      { type: "rigid", delay: 60 },
      { type: "rigid", delay: 60 },
      { type: "success", delay: 220 },
    ]),
  countdown: () =>
    pattern([
      { type: "soft" },
      { type: "soft", delay: 600 },
      { type: "medium", delay: 600 },
      { type: "heavy", delay: 600 },
    ]),

  mention: () => {
    if (enabled()) device.vibrate(400);
  },
  /** Repeats the timings (pause, vibration, pause… in milliseconds) until `stopRing`. */
  ring: (timings = [0, 1000, 500, 1000, 500]) => {
    if (!enabled()) return;
    device.stopVibration();
    device.vibrate(timings);
  },
  stopRing: () => device.stopVibration(),

  /** For the debug panel: plays even when haptics are switched off. */
  __debugPlayRaw: playAlways,
};

type PlainMethod = Exclude<keyof typeof haptic, "pattern" | "ring" | "__debugPlayRaw">;

/** Plays an effect once per mount, when the condition first becomes true. */
export function useHapticOnMount(method: PlainMethod, condition = true) {
  const played = useRef(false);
  useEffect(() => {
    if (!condition || played.current) return;
    played.current = true;
    void haptic[method]();
  }, [method, condition]);
}
