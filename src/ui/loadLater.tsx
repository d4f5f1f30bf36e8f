import { useEffect, useState, type ComponentType } from "react";

/** In milliseconds. By then the first screen is up. */
const PRELOAD_DELAY_MS = 3000;

/**
 * Keeps the code of a component that the first screen doesn't need from running before that screen. It is
 * loaded after a delay, or at once when it is rendered earlier. Only a browser can fail to load it, and tries
 * again with the next mount.
 */
export function loadLater<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let loaded: ComponentType<Props> | undefined;
  const get = async () => (loaded ??= await load());
  setTimeout(() => void get().catch(() => {}), PRELOAD_DELAY_MS);

  return function Later(props: Props) {
    const [Widget, setWidget] = useState(() => loaded);
    useEffect(() => {
      get().then(
        (widget) => setWidget(() => widget),
        () => {},
      );
    }, []);
    return Widget && <Widget {...props} />;
  };
}
