export { ExclusiveDrawNoPrizeScreen as default } from "@/features/ambassador/exclusive/reveal/NoPrizePage";
