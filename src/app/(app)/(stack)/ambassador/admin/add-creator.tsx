export { AdminAddCreatorPage as default } from "@/features/admin/creators/AdminAddCreatorPage";
