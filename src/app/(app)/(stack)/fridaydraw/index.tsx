export { FridayDrawDetailPage as default } from "@/features/fridaydraw/detail/FridayDrawDetailPage";
