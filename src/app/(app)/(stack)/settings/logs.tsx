export { LogsScreen as default } from "@/features/settings/tools/LogViewer";
