import { canJoinCampaign, isCampaignDrawing } from "../campaign";
import {
  SERIES_TOTAL_SLOTS,
  type FridayDrawCampaign,
  type FridayDrawCampaignStatus,
} from "../model";
import { isPastTime } from "../time/timezones";

export type FridayDrawSlotDisplayStatus = "active" | "expired" | "coming_soon" | "placeholder";

export interface FridayDrawSeries {
  seriesId: string;
  /** Always empty: every screen has its own title. */
  seriesTitle: string;
  activeCampaignId: string | null;
  /** In the order of their start, and without prize tiers or entry sources. */
  campaigns: FridayDrawCampaign[];
  totalSlots: number;
}

/** One card of a series. */
export interface SeriesSlot {
  index: number;
  totalSlots: number;
  campaign?: FridayDrawCampaign | undefined;
  isGrandPrize: boolean;
  displayStatus: FridayDrawSlotDisplayStatus;
  /** The title when the campaign has no name. */
  cardTitle: string;
  statusBadge: string;
}

const displayStatuses: { [Status in FridayDrawCampaignStatus]?: FridayDrawSlotDisplayStatus } = {
  READY: "coming_soon",
  ACTIVE: "active",
  LOCKED: "active",
  DRAWING: "active",
  DRAWN: "active",
  ARCHIVED: "expired",
  TERMINATED: "expired",
};

const badges = {
  active: "Active",
  expired: "Expired",
  coming_soon: "Coming soon",
  placeholder: "",
};

export const getSlotDisplayStatus = (status: FridayDrawCampaignStatus) =>
  displayStatuses[status] ?? "placeholder";

export const getStatusBadgeText = (status: FridayDrawSlotDisplayStatus) => badges[status];

const startOf = ({ startAt }: FridayDrawCampaign) => Date.parse(startAt);

/** A series of one card shows the campaign under way, or else its latest. A longer one shows its first campaigns. */
export function buildSeries(
  seriesId: string,
  summaries: FridayDrawCampaign[],
  totalSlots: number,
): FridayDrawSeries {
  const sorted = summaries
    .filter(({ status }) => status !== "TERMINATED")
    .sort((a, b) => startOf(a) - startOf(b));
  const underWay = sorted.filter((one) => canJoinCampaign(one) || isCampaignDrawing(one));
  const campaigns =
    totalSlots === 1 ? [...sorted, ...underWay].slice(-1) : sorted.slice(0, totalSlots);
  const active = campaigns.find(({ status }) => getSlotDisplayStatus(status) === "active");
  return { seriesId, seriesTitle: "", activeCampaignId: active?.id ?? null, campaigns, totalSlots };
}

export function buildSeriesSlots(
  series: Pick<FridayDrawSeries, "campaigns" | "totalSlots">,
): SeriesSlot[] {
  const totalSlots = Math.max(series.totalSlots, 1);
  return Array.from({ length: totalSlots }, (_, index) => {
    const campaign = series.campaigns[index];
    const displayStatus = campaign ? getSlotDisplayStatus(campaign.status) : "placeholder";
    const isGrandPrize = totalSlots >= SERIES_TOTAL_SLOTS && index === totalSlots - 1;
    const title = totalSlots === 1 ? "Friday Draw" : `Draw #${index + 1} of ${totalSlots}`;
    return {
      index,
      totalSlots,
      campaign: displayStatus === "placeholder" ? undefined : campaign,
      isGrandPrize,
      displayStatus,
      cardTitle: isGrandPrize ? "Grand Prize Draw" : title,
      statusBadge: getStatusBadgeText(displayStatus),
    };
  });
}

const isRunning = ({ startAt, endAt }: FridayDrawCampaign) =>
  Boolean(startAt && endAt) && !isPastTime(endAt);

/** The card that a series opens on: the running draw that began last, else the next one to come. */
export function findActiveSlotIndex(slots: SeriesSlot[]): number {
  const withStatus = (status: FridayDrawSlotDisplayStatus) =>
    slots.filter(({ displayStatus }) => displayStatus === status);
  const running = withStatus("active")
    .flatMap(({ index, campaign }) =>
      campaign && isRunning(campaign) ? { index, start: startOf(campaign) } : [],
    )
    .sort((a, b) => b.start - a.start);
  return (running[0] ?? withStatus("coming_soon")[0] ?? withStatus("placeholder")[0])?.index ?? 0;
}

/** The draw that can be joined after this one. The series' active campaign may be this very one. */
export const findNextDraw = (series: FridayDrawSeries | null | undefined, campaignId: string) =>
  series?.campaigns.find(
    (campaign) => campaign.id !== campaignId && campaign.status === "ACTIVE" && isRunning(campaign),
  );
