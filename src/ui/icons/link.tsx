import { icon } from "./icon";

export const Link = icon(
  "link",
  "M10 13.6a4.25 4.25 0 0 0 6.2.3l3-3a4.25 4.25 0 0 0-6-6l-1.6 1.6M14 10.4a4.25 4.25 0 0 0-6.2-.3l-3 3a4.25 4.25 0 0 0 6 6l1.6-1.6",
);
