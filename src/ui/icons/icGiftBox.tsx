import { icon } from "./icon";

export const IcGiftBox = icon(
  "icGiftBox",
  "M4.75 12.25v6.25a2 2 0 0 0 2 2h10.5a2 2 0 0 0 2-2v-6.25M4.25 8.75h15.5a1 1 0 0 1 1 1v1.5a1 1 0 0 1-1 1H4.25a1 1 0 0 1-1-1v-1.5a1 1 0 0 1 1-1ZM12 12.25v8.25M12 3v2.75M7.25 3.75l1 2M16.75 3.75l-1 2",
);
