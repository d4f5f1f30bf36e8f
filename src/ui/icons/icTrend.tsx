import { icon } from "./icon";

export const IcTrend = icon("icTrend", "M3.25 17.25l6-6 4 4 7.25-8M15.5 6.75h5.25V12");
