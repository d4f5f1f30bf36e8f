export { Demo as default } from "@/features/debug/chains/Demo";
