import { icon } from "./icon";

export const SingleManActionsAdd = icon(
  "singleManActionsAdd",
  "M10 4.25a3.75 3.75 0 1 1 0 7.5 3.75 3.75 0 0 1 0-7.5ZM2.75 20c0-3.5 3-5.5 7.25-5.5.9 0 1.7.1 2.5.25M17.75 13.75v6.5M14.5 17H21",
);
