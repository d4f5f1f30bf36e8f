import { configManager } from "@/core/config";
import { APP_SITE_URL, UNIVERSAL_LINK } from "@/core/constants";

export const inviteLinkOf = (inviteCode: string) => `${UNIVERSAL_LINK}/fridaydraw/${inviteCode}`;

export function parseUrl(text: string) {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}

export const INVITE_LINK_ORIGINS = [
  ...new Set([UNIVERSAL_LINK, APP_SITE_URL].flatMap((base) => parseUrl(base)?.origin ?? [])),
];

export const INVITE_CODE_PATTERN = /^[A-Za-z0-9_-]+$/;

const isOurs = (url: URL) =>
  /^https?:$/.test(url.protocol)
    ? INVITE_LINK_ORIGINS.includes(url.origin)
    : url.protocol === `${configManager.getConfig().scheme}:` && url.host === "dl";

const segmentsOf = (url: URL | null) => url?.pathname.split("/").filter(Boolean) ?? [];

/** The code in a pasted link, or null when the text is not one of our invite links. */
export function extractInviteCodeFromValue(value: string) {
  const url = parseUrl(value.trim());
  if (!url || !isOurs(url)) return null;
  const [feature, code = ""] = segmentsOf(url);
  const isInvite = feature?.toLowerCase() === "fridaydraw" && code.toLowerCase() !== "detail";
  return isInvite && INVITE_CODE_PATTERN.test(code) ? code : null;
}

export const extractInviteCodeFromInviteLink = (link: string) => segmentsOf(parseUrl(link)).at(-1);
