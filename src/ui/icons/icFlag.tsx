import { icon } from "./icon";

export const IcFlag = icon(
  "icFlag",
  "M5 21V3.75M5 4.75c4.7-2.4 9.3 2.4 14 0v9.5c-4.7 2.4-9.3-2.4-14 0",
);
