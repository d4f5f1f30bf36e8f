export { SellTokenScreen as default } from "@/features/swap/form/SellTokenScreen";
