import { X_BASE_URL, X_WEB_HOSTS } from "@/core/constants";
import { extractInviteCodeFromInviteLink, parseUrl } from "../invite/inviteLinks";

export interface PostIngredients {
  inviteCode?: string | null | undefined;
  inviteLink: string;
  /** May hold "{{invite_code}}" and "{{invite_link}}". */
  quoteText?: string | undefined;
}

/** The user's message, the campaign's quote, and the invite link exactly once. */
export function buildRetweetTextWithUserInput({
  userInput,
  inviteCode,
  inviteLink,
  quoteText = "",
}: PostIngredients & { userInput: string }) {
  const code = inviteCode ?? extractInviteCodeFromInviteLink(inviteLink) ?? "";
  const quote = quoteText
    .replaceAll("{{invite_code}}", code)
    .replaceAll("{{invite_link}}", inviteLink)
    .trim();
  const text = [userInput, quote].filter(Boolean).join("\n");
  return text.includes(inviteLink) ? text : `${text}\n${inviteLink}`.trim();
}

function decodeUriComponentSafe(text: string) {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** The link without its query and fragment. */
export const normalizeTweetUrl = (link: string) => parseUrl(link)?.href.split(/[?#]/)[0] ?? link;

export const normalizeTweetIntentSourceUrl = (link: string) =>
  normalizeTweetUrl(decodeUriComponentSafe(link).trim());

export const postIntentLink = (text: string, sourceLink: string) =>
  `${X_BASE_URL}/intent/tweet?text=${encodeURIComponent(text)}&url=${normalizeTweetIntentSourceUrl(sourceLink)}`;

export function isPostLink(link: string) {
  const host = /^https?:\/\/(?:www\.)?([^/]+)\/\w+\/status\/\d+/i.exec(link)?.[1];
  return host !== undefined && X_WEB_HOSTS.includes(host.toLowerCase());
}
