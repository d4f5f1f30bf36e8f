export { ExclusiveDaverizuzPrizeResultPage as default } from "@/features/ambassador/exclusive/reveal/PrizeResultPage";
