export { FridayDrawHelpRevealScreen as default } from "@/features/fridaydraw/help/FridayDrawHelpRevealScreen";
