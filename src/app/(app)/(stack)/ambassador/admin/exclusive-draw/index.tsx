export { AdminExclusiveDaverizuzCampaignListPage as default } from "@/features/admin/exclusive/ListPage";
