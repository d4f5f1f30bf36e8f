export { WinnersScreen as default } from "@/features/luckydraw/reveal/WinnersScreen";
