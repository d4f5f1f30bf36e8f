import { icon } from "./icon";

export const ChevronRight = icon("chevronRight", "M8.5 4.5 16 12l-7.5 7.5");
