export { DeveloperSettingsScreen as default } from "@/features/settings/tools/DeveloperSettingsScreen";
