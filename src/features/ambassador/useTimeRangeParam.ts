import { useRouteParams } from "@/ui/useRouteParams";
import { ALL_TIME, getDashboardTimeRangeFilter, parseDashboardTimeRangeKey } from "./timeRange";

/** The period that the dashboard passed in the route parameter `timeRange`, or all time. */
export function useTimeRangeParam() {
  const { timeRange } = useRouteParams<{ timeRange?: string }>();
  const range = parseDashboardTimeRangeKey(timeRange) ?? ALL_TIME;
  return {
    range,
    isAllTime: range.kind === "all_time",
    filter: getDashboardTimeRangeFilter(range),
  };
}
