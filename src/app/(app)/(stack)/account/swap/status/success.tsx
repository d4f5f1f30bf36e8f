export { SwapSuccessScreen as default } from "@/features/swap/status/SwapSuccessScreen";
