export { BroadcastListPage as default } from "@/features/admin/broadcasts/BroadcastListPage";
