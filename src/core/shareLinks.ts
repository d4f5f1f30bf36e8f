import { X_BASE_URL } from "./constants";

/** Pages of social networks that begin a new post with a text and a link. */
export const telegramShareLink = (text: string, link: string) =>
  `https://t.me/share/url?url=${encodeURIComponent(link)}&text=${encodeURIComponent(text)}`;

export const xShareLink = (text: string, link: string) =>
  `${X_BASE_URL}/intent/tweet?text=${encodeURIComponent(text)}&url=${encodeURIComponent(link)}`;
