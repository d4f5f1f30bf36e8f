export { LuckyDrawClaimLayout as default } from "@/features/luckydraw/claim/LuckyDrawClaimLayout";
