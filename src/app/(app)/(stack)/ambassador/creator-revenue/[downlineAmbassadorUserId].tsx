export { CreatorRevenueDetailPage as default } from "@/features/ambassador/creatorEarn/CreatorRevenueDetailPage";
