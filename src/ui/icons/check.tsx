import { icon } from "./icon";

export const Check = icon("check", "M4.75 12.75 9.5 17.5 19.25 7");
