import { icon } from "./icon";

export const IcNavigationMenu = icon("icNavigationMenu", "M4 6.5h16M4 12h16M4 17.5h16");
