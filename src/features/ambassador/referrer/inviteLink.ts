import { UNIVERSAL_LINK } from "@/core/constants";
import { parseUrl } from "@/features/fridaydraw/invite/inviteLinks";

export const buildAmbassadorInviteLink = (inviteCode: string) =>
  `${UNIVERSAL_LINK}/join/${encodeURIComponent(inviteCode)}`;

/** A text with a malformed percent sequence stays as it is. */
export function decodeOrNull(text: string) {
  try {
    return decodeURIComponent(text) || null;
  } catch {
    return text;
  }
}

/** Accepts a bare code, or an invite link on our own host. */
export function extractInviteCodeFromLink(input: string | null | undefined) {
  const text = input?.trim() ?? "";
  if (!/[/:]/.test(text)) return decodeOrNull(text);

  const url = parseUrl(text);
  if (!url || url.host !== parseUrl(UNIVERSAL_LINK)?.host) return null;
  const segments = url.pathname.split("/").filter(Boolean);
  const join = segments.indexOf("join");
  return join < 0 ? null : decodeOrNull(segments[join + 1] ?? "");
}
