import { useAtomValue } from "jotai";
import { useEffect } from "react";
import { userIdAtom } from "@/core/session/session";
import { useInvalidateOnramperQueries } from "../intents/queries";
import { reportLandedSales } from "./reportSales";

/** Tells the backend of sales whose payment has landed. The app's layout mounts it once. */
export function SaleReporter() {
  const userId = useAtomValue(userIdAtom);
  const invalidate = useInvalidateOnramperQueries();
  useEffect(
    () => (userId ? reportLandedSales(userId, invalidate) : undefined),
    [userId, invalidate],
  );
  return null;
}
