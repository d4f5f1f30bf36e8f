import { icon } from "./icon";

export const IcLogout = icon(
  "icLogout",
  "M9.5 3.75H6a2 2 0 0 0-2 2v12.5a2 2 0 0 0 2 2h3.5M9.5 12h11M16 7.5l4.5 4.5L16 16.5",
);
