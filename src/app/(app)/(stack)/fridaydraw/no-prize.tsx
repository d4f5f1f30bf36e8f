export { FridayDrawNoPrizeScreen as default } from "@/features/fridaydraw/reveal/FridayDrawNoPrizeScreen";
