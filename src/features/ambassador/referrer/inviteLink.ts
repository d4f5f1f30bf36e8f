import { UNIVERSAL_LINK } from "@/core/constants";
import { linksIn, parseUrl } from "@/features/fridaydraw/invite/inviteLinks";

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

/** Accepts a bare code, or a text with an invite link on our own host. */
export function extractInviteCodeFromLink(input: string | null | undefined) {
  const text = input?.trim() ?? "";
  if (!/[/:]/.test(text)) return decodeOrNull(text);

  const host = parseUrl(UNIVERSAL_LINK)?.host;
  for (const url of linksIn(text)) {
    const segments = url.pathname.split("/").filter(Boolean);
    const code = segments[segments.indexOf("join") + 1];
    if (url.host === host && segments.includes("join") && code) return decodeOrNull(code);
  }
  return null;
}
