export { LuckyDrawParticipantsScreen as default } from "@/features/luckydraw/mine/LuckyDrawParticipantsScreen";
