import { useState } from "react";
import { explainFailure } from "@/core/api/explainFailure";
import { systemAlert } from "@/device/systemAlert";
import { mapMyDrawsFilterToParams } from "../lists/filters";
import { useCancelActiveGroup } from "../mutations";
import { itemsOf, pagingOf, useGetMyGroupsInfinite } from "../queries";
import { arrangeOwnDraws, type OwnDrawsView } from "./ownDraws";
import { describeRefund } from "./refund";

/** The user's own draws under one filter. `query` is for `PagedList`. */
export function useLuckyDrawManager(view: OwnDrawsView) {
  const query = useGetMyGroupsInfinite(mapMyDrawsFilterToParams(view.filter));
  const { isLoading, isFetchingNextPage, hasNextPage, handleLoadMore } = pagingOf(query);
  const cancel = useCancelActiveGroup();
  const [error, setError] = useState<string | null>(null);

  function report(failure: unknown, fallback: string) {
    const { title, message } = explainFailure(failure, { title: "Error", message: fallback });
    setError(message);
    systemAlert(title, message);
  }

  async function refreshGroups() {
    setError(null);
    const refreshed = await query.refetch();
    if (refreshed.isError) report(refreshed.error, "Failed to refresh groups");
  }

  async function cancelGroup(groupId: string) {
    setError(null);
    try {
      const result = await cancel.mutateAsync(groupId);
      const count = result.cancelledLuckyDraws?.length ?? 0;
      let message = "Lucky draw group cancelled successfully";
      if (count > 0) {
        const refund = await describeRefund(groupId, result);
        message = `${count} unclaimed lucky draws. Total remaining: ${refund}`;
      }
      systemAlert("Group Cancelled", message);
    } catch (failure) {
      report(failure, "Failed to cancel group");
      throw failure;
    }
    await refreshGroups();
  }

  return {
    groups: arrangeOwnDraws(itemsOf(query.data), view),
    query,
    isLoading,
    isFetchingNextPage,
    hasNextPage,
    error,
    refreshGroups,
    loadMore: handleLoadMore,
    cancelGroup,
  };
}
