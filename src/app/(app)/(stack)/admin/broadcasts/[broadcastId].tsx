export { BroadcastDetailPage as default } from "@/features/admin/broadcasts/BroadcastDetailPage";
