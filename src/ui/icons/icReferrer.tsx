import { icon } from "./icon";

export const IcReferrer = icon(
  "icReferrer",
  "M9 4.5a3.5 3.5 0 1 1 0 7 3.5 3.5 0 0 1 0-7ZM2.75 19.5c0-3.2 2.7-5 6.25-5s6.25 1.8 6.25 5M21.25 8H15.5M18 5.25 15.25 8 18 10.75",
);
