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

/**
 * The links in a pasted text, without their queries. Chat apps copy the whole message, which may go on right
 * behind a link: with a bracket, an emoji or Chinese punctuation. A text field drops the line break before it.
 */
export function linksIn(text: string) {
  const { scheme } = configManager.getConfig();
  const link = new RegExp(`(?:https?|${scheme})://[\\w./:%-]*[\\w/-]`, "gi");
  return (text.match(link) ?? []).flatMap((found) => parseUrl(found) ?? []);
}

function inviteCodeOf(url: URL) {
  const [feature, code = ""] = segmentsOf(url);
  const isInvite = feature?.toLowerCase() === "fridaydraw" && code.toLowerCase() !== "detail";
  return isOurs(url) && isInvite && INVITE_CODE_PATTERN.test(code) ? code : null;
}

/** The code of the first invite link of ours in a pasted text, or null when there is none. */
export const extractInviteCodeFromValue = (value: string) =>
  linksIn(value).map(inviteCodeOf).find(Boolean) ?? null;

export const extractInviteCodeFromInviteLink = (link: string) => segmentsOf(parseUrl(link)).at(-1);
