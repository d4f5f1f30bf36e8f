export { JackpotClaimSuccessScreen as default } from "@/features/fridaydraw/help/JackpotClaimSuccessScreen";
