export { LuckyDrawSuccessScreen as default } from "@/features/luckydraw/create/LuckyDrawSuccessScreen";
