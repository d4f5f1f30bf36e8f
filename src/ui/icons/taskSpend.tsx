import { icon } from "./icon";

export const TaskSpend = icon(
  "taskSpend",
  "M6.3 8.2h11.4a1.5 1.5 0 0 1 1.5 1.4l.8 9a1.7 1.7 0 0 1-1.7 1.9H5.7A1.7 1.7 0 0 1 4 18.6l.8-9a1.5 1.5 0 0 1 1.5-1.4ZM8.5 11V7a3.5 3.5 0 0 1 7 0v4",
);
