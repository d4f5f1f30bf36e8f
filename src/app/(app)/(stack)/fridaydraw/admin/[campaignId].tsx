export { AdminCampaignDetailPage as default } from "@/features/admin/friday/DetailPage";
