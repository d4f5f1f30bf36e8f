import { icon } from "./icon";

export const TouchFinger = icon(
  "touchFinger",
  "M9.75 14.6V8.2a1.6 1.6 0 0 1 3.2 0v4.4l4.6.9a2.2 2.2 0 0 1 1.75 2.5l-.6 3.4a2.1 2.1 0 0 1-2.1 1.75h-4.5a2.6 2.6 0 0 1-2.1-1L5.9 15.4a1.5 1.5 0 0 1 2.2-2ZM7.1 9.9a4.6 4.6 0 1 1 8.5 0",
);
