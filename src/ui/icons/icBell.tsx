import { icon } from "./icon";

export const IcBell = icon(
  "icBell",
  "M6 10.2a6 6 0 0 1 12 0c0 4.3 1.2 5.6 2.2 6.6H3.8C4.8 15.8 6 14.5 6 10.2ZM9.75 20.25c1.3 1 3.2 1 4.5 0",
);
