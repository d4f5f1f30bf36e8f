import { icon } from "./icon";

export const IcPlus = icon("icPlus", "M12 4.5v15M4.5 12h15");
