export { CreatorRevenueDetailScreen as default } from "@/features/ambassador/creatorEarn/CreatorRevenueDetailPage";
