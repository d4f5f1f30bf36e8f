export { LuckyDrawClaimScreen as default } from "@/features/luckydraw/claim/LuckyDrawClaimScreen";
