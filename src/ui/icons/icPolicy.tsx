import { icon } from "./icon";

export const IcPolicy = icon(
  "icPolicy",
  "M6.5 3.5H14l4.5 4.5v10.5a2 2 0 0 1-2 2h-10a2 2 0 0 1-2-2v-13a2 2 0 0 1 2-2ZM13.75 3.75V8.3h4.5M8 12.25h7M8 16h4.5",
);
