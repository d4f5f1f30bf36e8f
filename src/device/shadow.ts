/** The style of a soft drop shadow, with a strength from 0 to 1. */
export function softShadow(strength: number) {
  "worklet";
  return {
    shadowColor: "#000",
    shadowOffset: { width: 0, height: 2 },
    shadowRadius: 4,
    shadowOpacity: 0.1 * strength,
    elevation: 4 * strength,
  };
}
