export const BROADCAST_STATUSES = ["READY", "PENDING", "COMPLETED", "CANCELLED"] as const;
export const BROADCAST_TYPES = ["general", "system", "promotion", "alert"] as const;

export type BroadcastStatus = (typeof BROADCAST_STATUSES)[number];
export type BroadcastType = (typeof BROADCAST_TYPES)[number];

/** An empty translation is left out. */
export interface I18nText {
  en: string;
  zh?: string;
  "zh-TW"?: string;
}

/** The body of create and update. An update keeps the fields that it leaves out. */
export interface BroadcastRequest {
  title: I18nText;
  message: I18nText;
  type: BroadcastType;
  startAt: string;
  expiresAt?: string | null;
  actionButtonText?: I18nText | null;
  /** The in-app path that the action button opens. */
  actionPayloadUrl?: string | null;
  /** Absent means all users. */
  targetEmails?: string[] | null;
  excludedUserFlagTypes?: string[] | null;
}

export interface Broadcast extends BroadcastRequest {
  id: string;
  /** READY is waiting for its start time, and PENDING is being sent. */
  status: BroadcastStatus;
  /** This and the next two may be missing while they are 0. */
  totalTargets?: number;
  processedCount?: number;
  failedCount?: number;
  startedAt?: string | null;
  completedAt?: string | null;
}
