export { SettingsScreen as default } from "@/features/settings/hub/SettingsScreen";
