import type { HapticPatternStep, HapticType } from "@/core/haptics";

export const hapticKinds: HapticType[] = [
  "light",
  "medium",
  "heavy",
  "soft",
  "rigid",
  "selection",
  "success",
  "warning",
  "error",
];

export const parseDelay = (text: string) => Math.max(0, Number.parseInt(text, 10) || 0);

/** The call that plays a pattern, ready to be pasted into the app's code. */
export function stepsToCode(steps: HapticPatternStep[]): string {
  const lines = steps.map(({ delay, type }) => {
    const fields = [delay && `delay: ${delay}`, type && `type: '${type}'`];
    return `  { ${fields.filter(Boolean).join(", ")} },`;
  });
  return `haptic.pattern([\n${lines.join("\n")}\n])`;
}
