import { fetchClient } from "../api/client";
import { unwrap } from "../api/unwrap";
import { debounceAsync } from "../async";
import { logger } from "../logger";
import { signedInUserId } from "../session/tokenManager";
import { onUserGone } from "../session/userState";

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /v1/points/campaigns/user-campaign-status": { body: StatusRequest; reply: StatusReply };
    "POST /v1/points/campaigns/batch-user-campaign-status": {
      body: { campaigns: StatusRequest[] };
      data: { results?: (StatusReply | null)[] };
    };
  }
}

interface StatusRequest {
  userId: string;
  campaignId: string;
  metadata: Record<string, unknown>;
}

interface StatusReply {
  status?: string;
  canComplete?: boolean;
  errorMessage?: string;
  hasCompletedCount?: number;
}

/** The user's status in one campaign, as the backend reports it. */
export interface CampaignStatus {
  campaignId: string;
  userId: string;
  /** True when the user has reached the campaign's completion limit. */
  completed: boolean;
  canComplete: boolean;
  eligibilityStatus: string;
  errorMessage: string | undefined;
  hasCompletedCount: number;
}

const log = logger.child({ service: "TaskStatusManager" });
const cacheTime = 300_000;

const requestOf = (userId: string, campaignId: string): StatusRequest => ({
  userId,
  campaignId,
  metadata: { source: "mobile_app", timestamp: new Date().toISOString() },
});

const statusFrom = (
  { status, canComplete, errorMessage, hasCompletedCount }: StatusReply,
  { userId, campaignId }: StatusRequest,
): CampaignStatus => ({
  campaignId,
  userId,
  completed: status === "MAX_REACHED",
  canComplete: canComplete ?? false,
  eligibilityStatus: status || "UNKNOWN",
  errorMessage,
  hasCompletedCount: hasCompletedCount ?? 0,
});

const emptyCache = () => ({
  statuses: new Map<string, CampaignStatus>(),
  /** The time of the last reply. It applies to the whole cache. */
  fetchedAt: 0,
  /** The single reads in flight. */
  reads: new Map<string, Promise<CampaignStatus | null>>(),
});

/** Fetches and caches the user's campaign statuses for all screens. */
export class TaskStatusManager {
  /** A read writes to the cache object that it started with, so a reply after a reset is discarded. */
  private cache = emptyCache();

  private isFresh = () => Date.now() - this.cache.fetchedAt < cacheTime;

  private getUserId() {
    const userId = signedInUserId();
    if (!userId) log.error("No user ID found in token manager");
    return userId;
  }

  /** Returns null when signed out or when the request fails. */
  async getCampaignStatus(campaignId: string, force = false): Promise<CampaignStatus | null> {
    const cached = this.cache.statuses.get(campaignId);
    if (cached && !force && this.isFresh()) return cached;
    try {
      return await this.read(campaignId);
    } catch (error) {
      log.error("Failed to fetch campaign status", { campaignId, error });
      return null;
    }
  }

  /** Reads of one campaign at the same time share a request. */
  private read(campaignId: string) {
    const { reads } = this.cache;
    let read = reads.get(campaignId);
    if (!read) {
      read = this.fetch(campaignId).finally(() => reads.delete(campaignId));
      reads.set(campaignId, read);
    }
    return read;
  }

  private async fetch(campaignId: string) {
    const { cache } = this;
    const userId = this.getUserId();
    if (!userId) return null;
    const body = requestOf(userId, campaignId);
    const reply = unwrap(
      await fetchClient.POST("/v1/points/campaigns/user-campaign-status", { body }),
    );
    if (!reply) return null;
    const status = statusFrom(reply, body);
    cache.statuses.set(campaignId, status);
    cache.fetchedAt = Date.now();
    return status;
  }

  /**
   * Returns a status or an error for each campaign, or neither if the reply leaves it out. Unless
   * forced, it requests only the campaigns that are not cached, however old the cache is.
   */
  async batchGetCampaignStatuses(campaignIds: string[], force = false) {
    const { cache } = this;
    const statuses = new Map<string, CampaignStatus>();
    const errors = new Map<string, unknown>();

    for (const id of force ? [] : campaignIds) {
      const cached = cache.statuses.get(id);
      if (cached) statuses.set(id, cached);
    }
    const missing = campaignIds.filter((id) => !statuses.has(id));
    const userId = missing.length > 0 && this.getUserId();
    if (!userId) return { statuses, errors };

    try {
      const campaigns = missing.map((id) => requestOf(userId, id));
      const reply = unwrap(
        await fetchClient.POST("/v1/points/campaigns/batch-user-campaign-status", {
          body: { campaigns },
        }),
      );
      (reply?.data?.results ?? []).forEach((item, index) => {
        const request = campaigns[index];
        if (!request) {
          log.error("Cannot map response item to campaignId", { index, item });
          return;
        }
        if (!item) return;
        const status = statusFrom(item, request);
        statuses.set(request.campaignId, status);
        cache.statuses.set(request.campaignId, status);
      });
      cache.fetchedAt = Date.now();
      log.info("statuses size:", statuses.size);
    } catch (error) {
      log.error("Failed to batch fetch campaign statuses", { error });
      for (const id of missing) errors.set(id, error);
    }
    return { statuses, errors };
  }

  /** Debounced: only the last call runs, and the others reject with a `DebounceError`. */
  batchCheckStatuses = debounceAsync(
    (campaignIds: string[]) => this.batchGetCampaignStatuses(campaignIds),
    300,
  );

  getAllCachedStatuses() {
    return new Map(this.isFresh() ? this.cache.statuses : []);
  }

  /** Marks the campaign as completed at once, then refetches its status. */
  updateStatusAfterCompletion(campaignId: string) {
    const cached = this.cache.statuses.get(campaignId);
    if (cached) Object.assign(cached, { completed: true, canComplete: false });
    this.read(campaignId).catch((error: unknown) =>
      log.error("Failed to refresh status after completion", { campaignId, error }),
    );
  }

  reset() {
    this.cache = emptyCache();
    log.info("TaskStatusManager reset");
  }
}

export const taskStatusManager = new TaskStatusManager();
onUserGone(() => taskStatusManager.reset());
