export { AdminStack as default } from "@/shell/admin/AdminLayout";
