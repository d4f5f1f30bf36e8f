import { icon } from "./icon";

export const IcTransfer = icon(
  "icTransfer",
  "M3.75 8.25h16M16 4.5l3.75 3.75L16 12M20.25 15.75h-16M8 12l-3.75 3.75L8 19.5",
);
