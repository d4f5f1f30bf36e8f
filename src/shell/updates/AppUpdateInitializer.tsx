export const AppUpdateInitializer = () => null;
