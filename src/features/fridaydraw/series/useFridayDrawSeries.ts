import { useMemo } from "react";
import { normalizeDisplayCardCount } from "../model";
import { useDisplaySeries, useSeriesCampaigns } from "../queries";
import { buildSeries, buildSeriesSlots, findActiveSlotIndex } from "./series";

/** The series of weekly draws that the app shows, as one card or as four. Null means that there is none. */
export function useFridayDrawSeries() {
  const display = useDisplaySeries();
  const seriesId = display.data?.orgType;
  const noSeries = display.data && !seriesId ? null : undefined;
  const displayCardCount = normalizeDisplayCardCount(display.data?.displayCardCount);
  const list = useSeriesCampaigns(seriesId);
  const { data: campaigns } = list;

  const layout = useMemo(() => {
    const series =
      seriesId && campaigns ? buildSeries(seriesId, campaigns, displayCardCount) : noSeries;
    const slots = series ? buildSeriesSlots(series) : [];
    return { series, slots, activeIndex: findActiveSlotIndex(slots) };
  }, [seriesId, noSeries, campaigns, displayCardCount]);

  const { isError, refetch } = seriesId ? list : display;
  return {
    ...layout,
    isError,
    refetch,
    activeCampaignId: layout.series && layout.series.activeCampaignId,
    seriesTitle: "",
    displayCardCount,
    isLoading: display.isLoading || list.isLoading,
    isLoadingDisplaySeries: display.isLoading,
  };
}
