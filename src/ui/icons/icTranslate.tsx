import { icon } from "./icon";

export const IcTranslate = icon(
  "icTranslate",
  "M3 6h10M8 3.75V6M11 6c-.7 3.8-3.2 7-7.25 8.75M5.25 9.25c1 2.1 2.8 3.9 5.25 5M12.25 20.5l4.25-10 4.25 10M13.75 17h5.5",
);
