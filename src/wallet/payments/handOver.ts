import { useEffect, useState } from "react";
import { onUserGone } from "@/core/session/userState";

/**
 * Passes what the user has confirmed to the next screen in memory. Route parameters won't do,
 * because a link or a page reload could supply them.
 */
export function createHandOver<Confirmed>() {
  let held: Confirmed | undefined;
  const clear = () => {
    held = undefined;
  };
  onUserGone(clear);
  return {
    give(confirmed: Confirmed) {
      held = confirmed;
    },
    /** Takes the value once. Any screen that is mounted later gets undefined. */
    useTaken() {
      const [taken] = useState(() => held);
      useEffect(clear, []);
      return taken;
    },
  };
}
