import { icon } from "./icon";

export const IcUser = icon(
  "icUser",
  "M12 4a3.75 3.75 0 1 1 0 7.5a3.75 3.75 0 1 1 0-7.5ZM4.5 20.5c0-3.6 3.3-5.8 7.5-5.8s7.5 2.2 7.5 5.8",
);
