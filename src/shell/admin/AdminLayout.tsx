import { Stack } from "expo-router";
import { AdminRouteGuard } from "./AdminRouteGuard";

/** Each area of the administration. */
export function AdminLayout() {
  return (
    <AdminRouteGuard>
      <Stack screenOptions={{ headerShown: false, animation: "slide_from_right" }} />
    </AdminRouteGuard>
  );
}
