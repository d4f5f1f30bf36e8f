export { SwapFailedScreen as default } from "@/features/swap/status/SwapFailedScreen";
