export { BroadcastCreatePage as default } from "@/features/admin/broadcasts/BroadcastCreatePage";
