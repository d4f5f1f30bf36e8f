import { useEffect, useState, type ComponentType } from "react";

/** The delay before preloading, in milliseconds, so that the first screen loads first. */
const PRELOAD_DELAY_MS = 3000;

/**
 * Lazy-loads a component that the first screen doesn't need, in the browser. Its code is preloaded
 * after a delay, so that it works offline later, or loaded at once when it is rendered earlier. If
 * loading fails, nothing is rendered, `onFailure` is called, and the next mount tries again.
 */
export function loadLater<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  onFailure?: (props: Props) => void,
) {
  let loaded: ComponentType<Props> | undefined;
  const get = async () => (loaded ??= await load());
  setTimeout(() => void get().catch(() => {}), PRELOAD_DELAY_MS);

  return function Later(props: Props) {
    const [Widget, setWidget] = useState(() => loaded);
    useEffect(() => {
      get().then(
        (widget) => setWidget(() => widget),
        () => onFailure?.(props),
      );
      // Asked for once, with the properties of that moment.
      // eslint-disable-next-line react-hooks/exhaustive-deps
    }, []);
    return Widget && <Widget {...props} />;
  };
}
