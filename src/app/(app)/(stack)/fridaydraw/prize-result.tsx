export { FridayDrawPrizeResultScreen as default } from "@/features/fridaydraw/reveal/FridayDrawPrizeResultScreen";
