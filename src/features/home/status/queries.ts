import { useQuery } from "@tanstack/react-query";
import { fetchClient } from "@/core/api/client";
import { unwrapData } from "@/core/api/unwrap";
import { APP_ENV } from "@/core/constants";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/bff/home/status-carousel": { data: { items?: StatusCarouselItem[] | null } };
  }
}

/** One piece of recent activity. The backend composes its texts. */
export interface StatusCarouselItem {
  id: string;
  service: string;
  activityType: string;
  headline: string;
  subline: string;
  amountDisplay?: string | number | null;
  fiatDisplay?: string | null;
  occurredAt?: string | null;
}

export const statusCarouselKeys = { all: ["statusCarousel"] };

const interval = APP_ENV === "production" ? 120_000 : 30_000;

async function getStatusCarousel() {
  const result = await fetchClient.GET("/v1/bff/home/status-carousel");
  const { items } = unwrapData(result, "Failed to get the status carousel");
  // A new user may have no list at all, and an entry that the backend can't compose may be null.
  return { items: (items ?? []).filter((item) => item !== null) };
}

export const useStatusCarousel = () =>
  useQuery({
    queryKey: statusCarouselKeys.all,
    queryFn: getStatusCarousel,
    staleTime: interval,
    refetchInterval: interval,
    refetchIntervalInBackground: false,
    // Every read renders the banner anew, even if nothing has changed: "5 minutes ago" doesn't hold for long.
    structuralSharing: false,
  });
