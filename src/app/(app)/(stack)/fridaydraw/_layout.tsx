export { FridayDrawLayout as default } from "@/features/fridaydraw/FridayDrawLayout";
