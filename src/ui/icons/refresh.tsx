import { icon } from "./icon";

export const Refresh = icon(
  "refresh",
  "M20.5 12A8.5 8.5 0 0 0 5.9 6.1L3.5 8.5M3.5 3.5v5h5M3.5 12a8.5 8.5 0 0 0 14.6 5.9l2.4-2.4M20.5 20.5v-5h-5",
);
