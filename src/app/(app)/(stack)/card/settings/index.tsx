export { CardSettingScreen as default } from "@/features/card/settings/CardSettingScreen";
