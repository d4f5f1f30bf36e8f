export { AppEntry as default } from "@/shell/links/AppEntry";
