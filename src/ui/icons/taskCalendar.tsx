import { icon } from "./icon";

export const TaskCalendar = icon(
  "taskCalendar",
  "M5.75 5.5h12.5a2 2 0 0 1 2 2v11a2 2 0 0 1-2 2H5.75a2 2 0 0 1-2-2v-11a2 2 0 0 1 2-2ZM3.75 10h16.5M8 3.25V7M16 3.25V7M8.75 15.1l2.3 2.3 4.2-4.4",
);
