export { AdminCreateCampaignPage as default } from "@/features/admin/friday/CreatePage";
