export { AssetAnalysisScreen as default } from "@/features/accounts/growth/analysis/AssetAnalysisScreen";
