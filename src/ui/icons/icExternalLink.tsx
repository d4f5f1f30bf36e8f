import { icon } from "./icon";

export const IcExternalLink = icon(
  "icExternalLink",
  "M14 3.75h6.25V10M20 4l-9 9M17.75 13.5v4.75a2 2 0 0 1-2 2h-10a2 2 0 0 1-2-2v-10a2 2 0 0 1 2-2h4.75",
);
