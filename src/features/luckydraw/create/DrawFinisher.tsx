import { useAtomValue } from "jotai";
import { useEffect } from "react";
import { userIdAtom } from "@/core/session/session";
import { useActivateGroup, useCancelDraftGroup } from "../mutations";
import { finishPaidDraws } from "./finishPaidDraws";

/** Finishes a paid draw whose form is gone. The app's layout mounts it once. */
export function DrawFinisher() {
  const userId = useAtomValue(userIdAtom);
  const { mutateAsync: activate } = useActivateGroup();
  const { mutateAsync: cancelDraftGroup } = useCancelDraftGroup();
  useEffect(() => {
    if (!userId) return undefined;
    const activateGroup = (groupId: string, rewardAmounts: string[]) =>
      activate({ groupId, rewardAmounts });
    return finishPaidDraws(userId, { activateGroup, cancelDraftGroup });
  }, [userId, activate, cancelDraftGroup]);
  return null;
}
