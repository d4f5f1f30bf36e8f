export const MaintenanceInitializer = () => null;
