import { icon } from "./icon";

export const IcShuffle = icon(
  "icShuffle",
  "M3.25 17.5h2.3a4 4 0 0 0 3.35-1.8l4.7-7.4a4 4 0 0 1 3.35-1.8h3.8M18 3.75l2.75 2.75L18 9.25M3.25 6.5h2.3A4 4 0 0 1 8.9 8.3l.6.9M13 14.8l.6.9a4 4 0 0 0 3.35 1.8h3.8M18 14.75l2.75 2.75L18 20.25",
);
