export { AdminCampaignListPage as default } from "@/features/admin/friday/ListPage";
