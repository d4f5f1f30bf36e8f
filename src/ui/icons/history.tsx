import { icon } from "./icon";

export const History = icon(
  "history",
  "M3.5 12a8.5 8.5 0 1 0 2.7-6.2L3.5 8.4M3.5 3.75V8.5h4.75M12 7.5v4.75l3.25 1.9",
);
