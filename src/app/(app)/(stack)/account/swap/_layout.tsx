export { SwapLayout as default } from "@/features/swap/SwapLayout";
