import { icon } from "./icon";

export const Creator = icon(
  "creator",
  "M4.6 16.8 3.2 7.6l4.9 3.5L12 4.5l3.9 6.6 4.9-3.5-1.4 9.2ZM5.25 20.25h13.5",
);
