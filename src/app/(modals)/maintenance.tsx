export { MaintenanceScreen as default } from "@/shell/maintenance/MaintenanceScreen";
