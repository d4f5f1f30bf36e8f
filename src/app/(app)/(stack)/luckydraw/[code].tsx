export { LuckyDrawDetailScreen as default } from "@/features/luckydraw/mine/LuckyDrawDetailScreen";
