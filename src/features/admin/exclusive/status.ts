import type { ExclusiveCampaignStatus as Status } from "@/features/ambassador/exclusive/model";
import { isPastTime } from "@/features/fridaydraw/time/timezones";

export const canSave = (status: Status) => status === "DRAFT" || status === "READY";
export const canActivate = canSave;
export const canDelete = (status: Status) => status === "DRAFT";

export const canTerminate = (status: Status) =>
  ["READY", "ACTIVE", "LOCKED", "DRAWING", "DRAWN"].includes(status);

export const canDraw = (status: Status, endAt: string) =>
  status === "LOCKED" || (status === "ACTIVE" && isPastTime(endAt));
