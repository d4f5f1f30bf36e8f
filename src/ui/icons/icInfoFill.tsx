import { icon, Solid } from "./icon";

export const IcInfoFill = icon(
  "icInfoFill",
  <Solid d="M2.4 12a9.6 9.6 0 1 0 19.2 0a9.6 9.6 0 1 0-19.2 0ZM12.95 11.4L12.95 16.2A.95.95 0 0 1 11.05 16.2L11.05 11.4A.95.95 0 0 1 12.95 11.4ZM10.8 7.9a1.2 1.2 0 1 0 2.4 0a1.2 1.2 0 1 0-2.4 0Z" />,
);
