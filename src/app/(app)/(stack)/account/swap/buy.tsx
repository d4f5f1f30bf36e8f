export { BuyTokenScreen as default } from "@/features/swap/form/BuyTokenScreen";
