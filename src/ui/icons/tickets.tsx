import { icon } from "./icon";

export const Tickets = icon(
  "tickets",
  "M7.75 3.75h9.5a2 2 0 0 1 2 2v1.5M4.75 7.25h14.5a2 2 0 0 1 2 2v1.55a2.5 2.5 0 0 0 0 4.9v1.55a2 2 0 0 1-2 2H4.75a2 2 0 0 1-2-2V15.7a2.5 2.5 0 0 0 0-4.9V9.25a2 2 0 0 1 2-2ZM14.25 10.5v1.25M14.25 14.75V16",
);
