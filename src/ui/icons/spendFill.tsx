import { icon, Solid } from "./icon";

export const SpendFill = icon(
  "spendFill",
  <Solid d="M5 4.6h14a2.9 2.9 0 0 1 2.9 2.9v1.3H2.1V7.5A2.9 2.9 0 0 1 5 4.6ZM2.1 11h19.8v5.5a2.9 2.9 0 0 1-2.9 2.9H5a2.9 2.9 0 0 1-2.9-2.9ZM6.75 14.33L10.25 14.33A.88.88 0 0 1 10.25 16.08L6.75 16.08A.88.88 0 0 1 6.75 14.33Z" />,
);
