import { useState } from "react";

/** Keeps a sheet mounted until its closing animation has ended. */
export function useMountedWhileVisible(isVisible: boolean) {
  const [state, setState] = useState({ isVisible: false, mounted: false });
  if (state.isVisible !== isVisible) {
    setState({ isVisible, mounted: isVisible || state.mounted });
  }
  return {
    mounted: state.mounted,
    // Also while visible: whoever asks for the sheet in the same moment then gets a new one.
    onAnimationClosed: () => setState({ isVisible: false, mounted: false }),
  };
}
