/** Animations write to the page past React Native, which would have translated the phones' form. */
export function softShadow(strength: number) {
  "worklet";
  return { boxShadow: `0 2px 4px rgba(0, 0, 0, ${0.1 * strength})` };
}
