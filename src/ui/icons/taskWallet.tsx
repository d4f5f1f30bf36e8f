import { icon } from "./icon";

export const TaskWallet = icon(
  "taskWallet",
  "M18.5 8V5.75a1.75 1.75 0 0 0-1.75-1.75H5.75a2 2 0 0 0 0 4h13a1.75 1.75 0 0 1 1.75 1.75v8.5A1.75 1.75 0 0 1 18.75 20h-12.5a2.5 2.5 0 0 1-2.5-2.5V6M20.5 11.75h-4a2 2 0 0 0 0 4h4",
);
