import { fetchClient } from "@/core/api/client";
import type { ApiEnvelope } from "@/core/api/endpoints";
import type { ApiResult } from "@/core/api/restClient";
import { unwrapData } from "@/core/api/unwrap";
import type {
  GrowthPositionHistory,
  GrowthUserRewards,
  GrowthVaultHistory,
  GrowthVaultSummary,
} from "./model";
import {
  log,
  parseApy,
  parseDataPoints,
  parseNumber,
  parsePositionState,
  parseVaultSummary,
  seriesOf,
} from "./readers";

export type HistoryInterval = "DAY";

/** Timestamps are in seconds since 1970. */
interface HistoryWindow {
  interval: HistoryInterval;
  startTimestamp: number;
  endTimestamp: number;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "GET /v1/growth/vaults": { data: { vaults?: unknown } };
    "GET /v1/growth/vaults/{address}/history": {
      query: HistoryWindow;
      data: { dataPoints?: unknown };
    };
    "GET /v1/growth/vaults/{address}/position-history": {
      query: HistoryWindow;
      data: { currentState?: unknown; yesterdayEarningsUsd?: unknown; dataPoints?: unknown };
    };
    "GET /v1/growth/rewards": {
      data: { claimableRewards?: unknown; claimPayloads?: Record<string, unknown> };
    };
  }
}

/** A failure is thrown, so that the query cache retries and keeps its last data. */
function unwrapLogged<Data>(
  result: ApiResult<ApiEnvelope<Data> | undefined>,
  message: string,
  context?: { vaultAddress: string },
): Data {
  try {
    return unwrapData(result, message);
  } catch (error) {
    log.error(message, { error, ...context });
    throw error;
  }
}

export const growthApi = {
  async fetchVaultSummaries(): Promise<GrowthVaultSummary[]> {
    const result = await fetchClient.GET("/v1/growth/vaults");
    const { vaults } = unwrapLogged(result, "Failed to fetch vault summaries");
    return Array.isArray(vaults) ? vaults.map(parseVaultSummary) : [];
  },

  async fetchVaultHistory(vaultAddress: string, query: HistoryWindow): Promise<GrowthVaultHistory> {
    const result = await fetchClient.GET("/v1/growth/vaults/{address}/history", {
      params: { path: { address: vaultAddress }, query },
    });
    const data = unwrapLogged(result, "Failed to fetch vault history", { vaultAddress });
    const points = parseDataPoints(data.dataPoints);
    return {
      apy: seriesOf(points, "apy", parseApy),
      netApy: seriesOf(points, "netApy", parseApy),
    };
  },

  /** The user's address is not sent: the backend knows the user from the access token. */
  async fetchUserPositionHistory(
    vaultAddress: string,
    _user: string,
    query: HistoryWindow,
  ): Promise<GrowthPositionHistory> {
    const result = await fetchClient.GET("/v1/growth/vaults/{address}/position-history", {
      params: { path: { address: vaultAddress }, query },
    });
    const data = unwrapLogged(result, "Failed to fetch position history", { vaultAddress });
    const currentState = parsePositionState(data.currentState);
    return {
      currentState,
      yesterdayEarningsUsd: currentState && parseNumber(data.yesterdayEarningsUsd),
      dataPoints: seriesOf(parseDataPoints(data.dataPoints), "assetsUsd"),
    };
  },

  async fetchUserRewards(): Promise<GrowthUserRewards> {
    const result = await fetchClient.GET("/v1/growth/rewards");
    const data = unwrapLogged(result, "Failed to fetch user rewards");
    return {
      claimableRewards: parseDataPoints(data.claimableRewards),
      claimPayloads: data.claimPayloads ?? {},
    };
  },
};
