import { icon } from "./icon";

export const TaskEntries = icon(
  "taskEntries",
  "M3.25 9.3V7.5a2 2 0 0 1 2-2h13.5a2 2 0 0 1 2 2v1.8a2.75 2.75 0 0 0 0 5.4v1.8a2 2 0 0 1-2 2H5.25a2 2 0 0 1-2-2v-1.8a2.75 2.75 0 0 0 0-5.4ZM14.5 5.75v2M14.5 11v2M14.5 16.25v2",
);
