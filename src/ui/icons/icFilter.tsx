import { icon } from "./icon";

export const IcFilter = icon("icFilter", "M3.75 6.25h16.5M7 12h10M10.25 17.75h3.5");
