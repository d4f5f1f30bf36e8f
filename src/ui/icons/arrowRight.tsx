import { icon } from "./icon";

export const ArrowRight = icon("arrowRight", "M4 12h16M13 5l7 7-7 7");
