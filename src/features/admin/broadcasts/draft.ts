import type { BroadcastRequest, BroadcastType, I18nText } from "./model";

const HOUR = 3_600_000;

/** What the broadcast form holds. */
export interface BroadcastDraft {
  title: I18nText;
  message: I18nText;
  type: BroadcastType;
  startAt: string;
  expiresAt: string | undefined;
  hasAction: boolean;
  actionButtonText: I18nText;
  actionPayloadUrl: string;
  emails: string;
  excludesBots: boolean;
}

export const draftOf = (saved?: BroadcastRequest): BroadcastDraft => ({
  title: saved?.title ?? { en: "" },
  message: saved?.message ?? { en: "" },
  type: saved?.type ?? "general",
  startAt: saved?.startAt ?? new Date(Date.now() + HOUR).toISOString(),
  expiresAt: saved?.expiresAt ?? undefined,
  hasAction: !!saved?.actionButtonText?.en,
  actionButtonText: saved?.actionButtonText ?? { en: "" },
  actionPayloadUrl: saved?.actionPayloadUrl ?? "",
  emails: saved?.targetEmails?.join(", ") ?? "",
  excludesBots: saved?.excludedUserFlagTypes?.includes("BOT") ?? false,
});

export const isComplete = ({ title, message }: BroadcastDraft) =>
  !!title.en.trim() && !!message.en.trim();

export function requestOf(draft: BroadcastDraft): BroadcastRequest {
  const { title, message, type, startAt, expiresAt, actionButtonText, actionPayloadUrl } = draft;
  const hasButton = draft.hasAction && !!actionButtonText.en;
  const targetEmails = draft.emails
    // Copied lists may have semicolons, tabs or angle brackets.
    .split(/[,，、;；<>\s]/)
    .filter(Boolean);
  return {
    title,
    message,
    type,
    startAt,
    ...(!!expiresAt && { expiresAt }),
    ...(hasButton && { actionButtonText }),
    ...(hasButton && !!actionPayloadUrl && { actionPayloadUrl }),
    ...(targetEmails.length > 0 && { targetEmails }),
    ...(draft.excludesBots && { excludedUserFlagTypes: ["BOT"] }),
  };
}

const optionalFields = {
  expiresAt: "Expires At",
  actionButtonText: "Action Button",
  actionPayloadUrl: "Payload URL",
  targetEmails: "Target Emails",
  excludedUserFlagTypes: "Exclude Bot Users",
};

/** The labels of the fields that an update left out and the saved broadcast still holds. */
export function unclearedFields(request: BroadcastRequest, saved: BroadcastRequest): string[] {
  const held = requestOf(draftOf(saved));
  return Object.entries(optionalFields)
    .filter(([field]) => field in held && !(field in request))
    .map(([, label]) => label);
}
