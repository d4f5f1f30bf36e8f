export { NotificationSettingsScreen as default } from "@/features/settings/account/NotificationSettingsScreen";
