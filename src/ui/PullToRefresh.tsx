import { useState } from "react";
import { queryClient } from "@/core/queryClient";
import { refetchFailed, restartRepeats } from "@/core/repeatFailedReads";
import { RefreshControl, type RefreshControlProps } from "@/device/refreshControl";
import { useTranslation } from "@/i18n/i18n";
import { useBusyAction } from "./useBusyAction";
import { useIsCovered } from "./useIsCovered";

interface PullToRefreshProps extends Pick<RefreshControlProps, "progressViewOffset"> {
  /** The indicator spins until a returned promise settles. */
  onRefresh: () => unknown;
  /** Shows the indicator without a pull, for a first load that has no other sign. */
  isLoading?: boolean | undefined;
  color?: string | undefined;
}

/** A scroll view's `refreshControl`. It spins only after a pull, never for a background refetch. */
export function PullToRefresh({
  onRefresh,
  isLoading = false,
  color = "#6c757d",
  ...props
}: PullToRefreshProps) {
  const { t } = useTranslation();
  const [refreshing, refresh] = useBusyAction(() => {
    restartRepeats(queryClient);
    const refreshed = onRefresh();
    // The screen may show reads that its own refresh doesn't know.
    void refetchFailed(queryClient);
    return refreshed;
  });
  // An iPhone's indicator freezes when its screen is left, and would hang there (react-native issue 53987).
  const [isWatched, setWatched] = useState(true);
  if (useIsCovered() && isWatched) setWatched(false);
  return (
    <RefreshControl
      refreshing={(refreshing || isLoading) && isWatched}
      onRefresh={() => {
        setWatched(true);
        refresh();
      }}
      color={color}
      label={t("controls.refresh")}
      {...props}
    />
  );
}
