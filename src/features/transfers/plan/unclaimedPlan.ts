import { useQuery } from "@tanstack/react-query";
import { isClaimOutstanding, type TransferPlan, type TransferPlanStatus } from "./model";
import { transferPlanKeys, useHeadPlan } from "./queries";
import { transferPlanService } from "./service";

/** The newest plan with this status that is burned but not claimed. */
async function findUnclaimed(status: TransferPlanStatus): Promise<TransferPlan | undefined> {
  let cursor: string | undefined;
  do {
    const { items, nextCursor } = await transferPlanService.getPlans({
      status,
      cursor,
      limit: 10,
      sortBy: "createdAt",
      sortOrder: "desc",
    });
    const found = items.find(isClaimOutstanding);
    if (found) return found;
    cursor = nextCursor;
  } while (cursor);
  return undefined;
}

/** A plan that is burned but not claimed, or null. The newest plan comes before all others. */
export function useUnclaimedPlan(): TransferPlan | null {
  const { data: head, isError } = useHeadPlan();
  const isHeadUnclaimed = head ? isClaimOutstanding(head) : false;
  const { data: older } = useQuery({
    queryKey: [...transferPlanKeys.lists(), "unclaimed"],
    async queryFn() {
      const found = await Promise.all(
        (["FAILED", "EXPIRED", "IN_PROGRESS"] as const).map(findUnclaimed),
      );
      return found.find((plan) => plan !== undefined) ?? null;
    },
    // An unclaimed plan can only be hidden by a newer one, or by one that can't be read.
    enabled: head ? !isHeadUnclaimed : isError,
  });
  return (isHeadUnclaimed ? head : older) ?? null;
}
