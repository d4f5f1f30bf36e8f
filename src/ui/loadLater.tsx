import { useEffect, useState, type ComponentType } from "react";

/** Milliseconds that the first screen has for itself. */
const headStart = 3000;

/**
 * For the browser: a widget that the first screen can do without. Its code is downloaded a little
 * later, so that it is there when the network has gone, or at once when it is drawn earlier.
 * Without its code nothing is drawn, `onFailure` is told, and the next one tries again.
 */
export function loadLater<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  onFailure?: (props: Props) => void,
) {
  let loaded: ComponentType<Props> | undefined;
  const get = async () => (loaded ??= await load());
  setTimeout(() => void get().catch(() => {}), headStart);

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
