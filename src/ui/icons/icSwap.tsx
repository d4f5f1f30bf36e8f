import { icon } from "./icon";

export const IcSwap = icon(
  "icSwap",
  "M7.5 4.25v15.5M3.75 16l3.75 3.75L11.25 16M16.5 19.75V4.25M12.75 8l3.75-3.75L20.25 8",
);
