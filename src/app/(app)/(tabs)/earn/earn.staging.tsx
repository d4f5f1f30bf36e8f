export { EarnStagingScreen as default } from "@/features/earn/tab/EarnStagingScreen";
