export { LuckyDrawListPage as default } from "@/features/luckydraw/mine/LuckyDrawListPage";
