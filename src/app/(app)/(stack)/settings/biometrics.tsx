export { BiometricsSettingsScreen as default } from "@/features/settings/account/BiometricsSettingsScreen";
