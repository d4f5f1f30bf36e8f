export { AdminExclusiveDaverizuzCreatePage as default } from "@/features/admin/exclusive/CreatePage";
