import { icon } from "./icon";

export const IcEmail = icon(
  "icEmail",
  "M5 5.25h14a2 2 0 0 1 2 2v9.5a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-9.5a2 2 0 0 1 2-2ZM3.5 7.25l7.3 5.1a2.1 2.1 0 0 0 2.4 0l7.3-5.1",
);
