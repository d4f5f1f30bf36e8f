export { ExclusiveDrawPrizeResultScreen as default } from "@/features/ambassador/exclusive/reveal/PrizeResultPage";
