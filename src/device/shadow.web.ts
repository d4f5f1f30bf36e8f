/**
 * Reanimated writes to the DOM directly, so the shadow must be CSS and not React Native's props.
 */
export function softShadow(strength: number) {
  "worklet";
  return { boxShadow: `0 2px 4px rgba(0, 0, 0, ${0.1 * strength})` };
}
