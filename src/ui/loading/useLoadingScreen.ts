import { useMemo, useState } from "react";

/** The state of a loading overlay. Calls are not counted: the first `hide` hides it. */
export function useLoadingScreen(initialMessage = "Loading") {
  const [visible, setVisible] = useState(false);
  const [message, setMessage] = useState(initialMessage);
  const operations = useMemo(
    () => ({
      show: (next?: string) => {
        if (next) setMessage(next);
        setVisible(true);
      },
      hide: () => setVisible(false),
      updateMessage: setMessage,
    }),
    [],
  );
  return { visible, message, ...operations };
}
