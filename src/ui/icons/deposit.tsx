import { icon } from "./icon";

export const Deposit = icon(
  "deposit",
  "M12 3.75v11M7.5 10.5l4.5 4.5 4.5-4.5M3.75 15.5v3a2 2 0 0 0 2 2h12.5a2 2 0 0 0 2-2v-3",
);
