export { AdminExclusiveDaverizuzCampaignDetailPage as default } from "@/features/admin/exclusive/DetailPage";
