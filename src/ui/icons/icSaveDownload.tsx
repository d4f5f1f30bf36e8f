import { icon } from "./icon";

export const IcSaveDownload = icon("icSaveDownload", "M12 3.75v11.5M7 10.5l5 5 5-5M4.5 20.25h15");
