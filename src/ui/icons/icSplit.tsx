import { icon } from "./icon";

export const IcSplit = icon(
  "icSplit",
  "M12 20.75v-5.1a4 4 0 0 0-1.17-2.83L4.25 6.25M4.25 11v-4.75H9M13.75 12.25l6-6M15 6.25h4.75V11",
);
