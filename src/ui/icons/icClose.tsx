import { icon } from "./icon";

export const IcClose = icon("icClose", "M5.75 5.75l12.5 12.5M18.25 5.75 5.75 18.25");
