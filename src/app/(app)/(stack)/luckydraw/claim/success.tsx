export { LuckyDrawClaimSuccessScreen as default } from "@/features/luckydraw/reveal/LuckyDrawClaimSuccessScreen";
