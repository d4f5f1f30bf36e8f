export { FridayDrawRevealScreen as default } from "@/features/fridaydraw/reveal/FridayDrawRevealScreen";
