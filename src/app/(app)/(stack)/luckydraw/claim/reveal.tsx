export { LuckyDrawRevealScreen as default } from "@/features/luckydraw/reveal/LuckyDrawRevealScreen";
