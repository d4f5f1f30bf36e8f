import { useMemo } from "react";
import { normalizeDisplayCardCount } from "./model";
import { useDisplaySeries, useSeriesCampaigns } from "./queries";
import { buildSeries, buildSeriesSlots, findActiveSlotIndex } from "./series";

/** The series of weekly draws that the app shows, as one card or as four. */
export function useFridayDrawSeries() {
  const display = useDisplaySeries();
  const seriesId = display.data?.orgType;
  const displayCardCount = normalizeDisplayCardCount(display.data?.displayCardCount);
  const { data: campaigns, isLoading } = useSeriesCampaigns(seriesId);

  const layout = useMemo(() => {
    const series = seriesId ? buildSeries(seriesId, campaigns ?? [], displayCardCount) : null;
    const slots = series ? buildSeriesSlots(series) : [];
    return { series, slots, activeIndex: findActiveSlotIndex(slots) };
  }, [seriesId, campaigns, displayCardCount]);

  return {
    ...layout,
    activeCampaignId: layout.series?.activeCampaignId ?? undefined,
    seriesTitle: "",
    displayCardCount,
    isLoading: display.isLoading || isLoading,
    isLoadingDisplaySeries: display.isLoading,
  };
}
