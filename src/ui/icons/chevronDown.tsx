import { icon } from "./icon";

export const ChevronDown = icon("chevronDown", "M4.5 8.5 12 16l7.5-7.5");
