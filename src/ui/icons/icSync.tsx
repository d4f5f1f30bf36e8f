import { icon } from "./icon";

export const IcSync = icon(
  "icSync",
  "M3.5 12a8.5 8.5 0 0 1 14.6-5.9l2.4 2.4M20.5 3.5v5h-5M20.5 12a8.5 8.5 0 0 1-14.6 5.9l-2.4-2.4M3.5 20.5v-5h5",
);
