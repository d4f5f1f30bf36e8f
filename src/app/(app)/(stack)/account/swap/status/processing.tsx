export { SwapProcessingScreen as default } from "@/features/swap/status/SwapProcessingScreen";
