import { icon } from "./icon";

export const CheckCircle = icon(
  "checkCircle",
  "M20.6 10.6A8.75 8.75 0 1 1 16 4.2M8.5 11.5l3.25 3.25L21 5.25",
);
