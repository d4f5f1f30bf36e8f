import { UNIVERSAL_LINK, X_BASE_URL } from "./constants";
import { truncateString } from "./text";

/** A link into the app: short to be read, whole to be opened. */
export function universalLink(path: string, truncate: boolean) {
  const link = `${UNIVERSAL_LINK}/${path}`;
  return truncate ? truncateString(link, "middle", 18, 9) : link;
}

/** Share URLs that open a new post with a text and a link. */
export const telegramShareLink = (text: string, link: string) =>
  `https://t.me/share/url?url=${encodeURIComponent(link)}&text=${encodeURIComponent(text)}`;

export const xShareLink = (text: string, link: string) =>
  `${X_BASE_URL}/intent/tweet?text=${encodeURIComponent(text)}&url=${encodeURIComponent(link)}`;
