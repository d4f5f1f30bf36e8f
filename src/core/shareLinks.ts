import { X_BASE_URL } from "./constants";

/** Share URLs that open a new post with a text and a link. */
export const telegramShareLink = (text: string, link: string) =>
  `https://t.me/share/url?url=${encodeURIComponent(link)}&text=${encodeURIComponent(text)}`;

export const xShareLink = (text: string, link: string) =>
  `${X_BASE_URL}/intent/tweet?text=${encodeURIComponent(text)}&url=${encodeURIComponent(link)}`;
