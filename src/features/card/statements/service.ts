import { fetchClient } from "@/core/api/client";
import { unwrapData } from "@/core/api/unwrap";
import { logger } from "@/core/logger";
import type { TransactionType } from "../transactions/model";
import type { StatementPeriod, StatementRecord } from "./model";

export interface CreateStatementBody extends StatementPeriod {
  type: readonly TransactionType[];
}

export interface StatementDownload {
  /** Gives the file to whoever knows it, so it is never logged. */
  downloadUrl?: string;
  requestId: string;
  fileName?: unknown;
}

declare module "@/core/api/endpoints" {
  interface Endpoints {
    "POST /vevozavo/transactions/history-pdf-requests": {
      body: CreateStatementBody;
      data: StatementRecord;
    };
    "GET /vevozavo/transactions/history-pdf-requests": {
      query: { limit: number };
      data: { items?: StatementRecord[] };
    };
    "GET /vevozavo/transactions/history-pdf-requests/{requestId}": { data: StatementRecord };
    "GET /vevozavo/transactions/history-pdf-requests/{requestId}/download": {
      data: StatementDownload;
    };
  }
}

const log = logger.child({ service: "StatementService" });
const requests = "/vevozavo/transactions/history-pdf-requests";

export const statementService = {
  createRequest: async (body: CreateStatementBody) =>
    unwrapData(await fetchClient.POST(requests, { body }), "No data returned from createRequest"),

  listRequests: async (query: { limit: number }) =>
    unwrapData(
      await fetchClient.GET(requests, { params: { query } }),
      "No data returned from listRequests",
    ),

  getRequest: async (requestId: string) =>
    unwrapData(
      await fetchClient.GET(`${requests}/{requestId}`, { params: { path: { requestId } } }),
      "No data returned from getRequest",
    ),

  getDownload: async (requestId: string) => {
    const params = { path: { requestId } };
    const result = await fetchClient.GET(`${requests}/{requestId}/download`, { params });
    if (result.error) {
      log.warn("Failed to fetch statement download URL", { requestId, error: result.error });
    }
    return unwrapData(result, "No data returned from getDownload");
  },
};
