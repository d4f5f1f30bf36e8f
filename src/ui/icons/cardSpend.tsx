import { icon } from "./icon";

export const CardSpend = icon(
  "cardSpend",
  "M20.75 11V7.5a2 2 0 0 0-2-2H4.75a2 2 0 0 0-2 2v9a2 2 0 0 0 2 2H11M2.75 10h18M6.25 14.5h2.5M14.25 20.25l6-6M15.5 14.25h4.75V19",
);
