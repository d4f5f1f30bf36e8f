export { ScheduledDetailScreen as default } from "@/features/luckydraw/mine/ScheduledDetailScreen";
