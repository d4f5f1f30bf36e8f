import { SlidingLayout } from "../PlainLayout";
import { AdminRouteGuard } from "./AdminRouteGuard";

/** The layout of a directory inside an admin area, which is guarded already. */
export const AdminStack = SlidingLayout;

/** The layout of each admin area. */
export function AdminLayout() {
  return (
    <AdminRouteGuard>
      <AdminStack />
    </AdminRouteGuard>
  );
}
