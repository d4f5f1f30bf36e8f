import { icon } from "./icon";

export const ArrowLeft = icon("arrowLeft", "M20 12H4M11 5l-7 7 7 7");
