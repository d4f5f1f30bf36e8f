import { Stack } from "expo-router";
import { AdminRouteGuard } from "./AdminRouteGuard";

/** The layout of a directory inside an admin area, which is guarded already. */
export function AdminStack() {
  return <Stack screenOptions={{ headerShown: false, animation: "slide_from_right" }} />;
}

/** The layout of each admin area. */
export function AdminLayout() {
  return (
    <AdminRouteGuard>
      <AdminStack />
    </AdminRouteGuard>
  );
}
