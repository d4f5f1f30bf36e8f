import { icon } from "./icon";

export const Home = icon(
  "home",
  "M3.75 10.6 12 3.75l8.25 6.85V18.5a2 2 0 0 1-2 2H5.75a2 2 0 0 1-2-2ZM9.25 20.5v-5a1.25 1.25 0 0 1 1.25-1.25h3a1.25 1.25 0 0 1 1.25 1.25v5",
);
