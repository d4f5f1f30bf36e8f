import { icon } from "./icon";

export const Withdraw = icon(
  "withdraw",
  "M12 15V3.75M7.5 8.25 12 3.75l4.5 4.5M3.75 15.5v3a2 2 0 0 0 2 2h12.5a2 2 0 0 0 2-2v-3",
);
