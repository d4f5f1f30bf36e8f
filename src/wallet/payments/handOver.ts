import { useEffect, useState } from "react";
import { onUserGone } from "@/core/session/userState";

/**
 * Hands what the user has confirmed to the screen that pays. It goes by no route: a link, or a page that
 * is loaded again, could bring anything back from there.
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
    /** What the screen was opened for. Another one finds nothing, nor does the same when it is opened again. */
    useTaken() {
      const [taken] = useState(() => held);
      useEffect(clear, []);
      return taken;
    },
  };
}
