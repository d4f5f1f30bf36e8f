import { isSameDay } from "date-fns/isSameDay";
import { startOfDay } from "date-fns/startOfDay";
import { subMonths } from "date-fns/subMonths";
import { correctedNow } from "@/core/clock";

export interface StatementPeriod {
  startAt: string;
  endAt: string;
}

/** What the app takes from the server as it was sent. */
interface StatementBase extends StatementPeriod {
  id: string;
  /** "PENDING", "PROCESSING", "GENERATED", "DOWNLOADED", "FAILED", "EXPIRED", or one added later. */
  status: string;
  transactionCount: number;
  createdAt: string;
  updatedAt: string;
}

export type StatementRecord = StatementBase & Record<string, unknown>;

export type StatementRequest = ReturnType<typeof toStatementRequestView>;

const text = (value: unknown) => (typeof value === "string" ? value : null);

export const toStatementRequestView = (record: StatementRecord) => ({
  id: record.id,
  status: record.status,
  startAt: record.startAt,
  endAt: record.endAt,
  vevozavoCardId: text(record.vevozavoCardId),
  fileName: text(record.fileName),
  fileSize: typeof record.fileSize === "number" ? record.fileSize : null,
  transactionCount: record.transactionCount,
  summary: record.summary ?? null,
  generatedAt: text(record.generatedAt),
  expiresAt: text(record.expiresAt),
  downloadedAt: text(record.downloadedAt),
  expiredAt: text(record.expiredAt),
  failedAt: text(record.failedAt),
  errorCode: text(record.errorCode),
  errorMessage: text(record.errorMessage),
  createdAt: record.createdAt,
  updatedAt: record.updatedAt,
});

export type StatementPhase = "idle" | "generating" | "ready" | "failed";

function phaseOfStatus(status: string): Exclude<StatementPhase, "idle"> {
  if (status === "PENDING" || status === "PROCESSING") return "generating";
  return status === "GENERATED" || status === "DOWNLOADED" ? "ready" : "failed";
}

const STUCK_AFTER_MS = 3_600_000;

/** A request that is still open after an hour is stuck, and counts as failed, so that it can be made again. */
export function phaseOf({ status, createdAt }: StatementRequest, now = correctedNow()) {
  const phase = phaseOfStatus(status);
  const isStuck = phase === "generating" && !(now - Date.parse(createdAt) < STUCK_AFTER_MS);
  return isStuck ? "failed" : phase;
}

export const isWorthPolling = (request: StatementRequest) => phaseOf(request) === "generating";

export const defaultLastThreeMonthsRange = (now = new Date()): StatementPeriod => ({
  startAt: startOfDay(subMonths(now, 3)).toISOString(),
  endAt: now.toISOString(),
});

/** Among equal times the first of the list wins. */
export const newestOf = (requests: StatementRequest[]) =>
  requests.reduce<StatementRequest | null>(
    (newest, request) =>
      newest && Date.parse(newest.createdAt) >= Date.parse(request.createdAt) ? newest : request,
    null,
  );

/** The request that the sheet reopens instead of offering a new one. */
export function pickCacheHitFromList(requests: StatementRequest[], now = new Date()) {
  const newest = newestOf(requests);
  if (!newest || newest.status === "FAILED" || newest.status === "EXPIRED") return null;
  const requestId = newest.id;
  if (phaseOfStatus(newest.status) === "generating")
    return { phase: "generating" as const, requestId };
  return isSameDay(new Date(newest.createdAt), now) ? { phase: "ready" as const, requestId } : null;
}
