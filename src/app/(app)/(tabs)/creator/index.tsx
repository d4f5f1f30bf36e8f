export { CreatorDashboardScreen as default } from "@/features/ambassador/dashboard/CreatorDashboardScreen";
