import { Stack } from "expo-router";
import { AdminRouteGuard } from "./AdminRouteGuard";

/** The layout of each admin area. */
export function AdminLayout() {
  return (
    <AdminRouteGuard>
      <Stack screenOptions={{ headerShown: false, animation: "slide_from_right" }} />
    </AdminRouteGuard>
  );
}
