import { icon } from "./icon";

export const IcShieldCheck = icon(
  "icShieldCheck",
  "M12 3.2c2.4 1.7 4.8 2.4 7.3 2.5v5.6c0 4.6-2.9 7.7-7.3 9.6-4.4-1.9-7.3-5-7.3-9.6V5.7c2.5-.1 4.9-.8 7.3-2.5ZM8.5 12.1l2.5 2.5 4.6-5",
);
