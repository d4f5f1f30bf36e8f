import { icon, Solid } from "./icon";

export const Down = icon(
  "down",
  <Solid d="M7.2 9.25h9.6a1 1 0 0 1 .75 1.66l-4.8 5.4a1 1 0 0 1-1.5 0l-4.8-5.4a1 1 0 0 1 .75-1.66Z" />,
);
