export { ImportWalletScreen as default } from "@/features/debug/wallet/ImportWalletScreen";
