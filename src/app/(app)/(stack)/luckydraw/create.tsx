export { CreateLuckyDrawScreen as default } from "@/features/luckydraw/create/CreateLuckyDrawScreen";
