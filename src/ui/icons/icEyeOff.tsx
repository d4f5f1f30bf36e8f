import { icon } from "./icon";

export const IcEyeOff = icon(
  "icEyeOff",
  "M2.75 9.25C4.8 12.7 8 14.75 12 14.75s7.2-2.05 9.25-5.5M12 14.75v3.5M6.7 13.25l-2 3M17.3 13.25l2 3",
);
