import { icon } from "./icon";

export const TaskCard = icon(
  "taskCard",
  "M5 5.5h14a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-9a2 2 0 0 1 2-2ZM3 10h18M14.5 14.9l1.5 1.5 2.75-3",
);
