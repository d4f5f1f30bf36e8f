export { DeveloperLocalDataScreen as default } from "@/features/settings/tools/DeveloperLocalDataScreen";
