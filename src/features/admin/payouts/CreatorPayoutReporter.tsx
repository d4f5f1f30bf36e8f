import { useAtomValue } from "jotai";
import { useEffect } from "react";
import { userIdAtom } from "@/core/session/session";
import { useConfirmPayout } from "../creators/queries";
import { reportLandedPayouts } from "./reportPayouts";

/** Tells the backend of payouts that their sheet could not report. The app's layout mounts it once. */
export function CreatorPayoutReporter() {
  const userId = useAtomValue(userIdAtom);
  const { mutateAsync: confirm } = useConfirmPayout();
  useEffect(() => (userId ? reportLandedPayouts(userId, confirm) : undefined), [userId, confirm]);
  return null;
}
