import { icon } from "./icon";

export const ChevronLeft = icon("chevronLeft", "M15.5 4.5 8 12l7.5 7.5");
