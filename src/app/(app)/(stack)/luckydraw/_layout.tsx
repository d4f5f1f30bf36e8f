export { LuckyDrawLayout as default } from "@/features/luckydraw/LuckyDrawLayout";
