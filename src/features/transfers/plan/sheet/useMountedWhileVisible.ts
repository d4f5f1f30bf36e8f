import { useState } from "react";

/** Keeps a sheet mounted until its closing animation has ended. */
export function useMountedWhileVisible(isVisible: boolean) {
  const [state, setState] = useState({ isVisible: false, mounted: false });
  if (state.isVisible !== isVisible) {
    setState({ isVisible, mounted: isVisible || state.mounted });
  }
  return {
    mounted: state.mounted,
    onAnimationClosed: () => setState((last) => ({ ...last, mounted: false })),
  };
}
