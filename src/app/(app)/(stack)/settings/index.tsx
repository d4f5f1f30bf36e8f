export { SettingsStandIn as default } from "@/shell/SettingsStandIn";
