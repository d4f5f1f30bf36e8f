export { WalletDetailsScreen as default } from "@/features/debug/wallet/WalletDetailsScreen";
