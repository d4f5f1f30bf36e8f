import { useAtomValue } from "jotai";
import { useEffect } from "react";
import { userIdAtom } from "@/core/session/session";
import { useInvalidateOnramperQueries } from "../intents/queries";
import { recordLandedPayouts } from "./record";

/** Tells the backend of payouts that have landed. The app's layout mounts it once. */
export function PayoutRecorder() {
  const userId = useAtomValue(userIdAtom);
  const invalidate = useInvalidateOnramperQueries();
  useEffect(
    () => (userId ? recordLandedPayouts(userId, invalidate) : undefined),
    [userId, invalidate],
  );
  return null;
}
