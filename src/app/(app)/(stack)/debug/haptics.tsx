export { HapticsDebugScreen as default } from "@/features/debug/haptics/HapticsDebugScreen";
