import { icon } from "./icon";

export const ArrowDown = icon("arrowDown", "M12 4v16M5 13l7 7 7-7");
