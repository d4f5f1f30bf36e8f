export { WalletSendScreen as default } from "@/features/transfers/withdraw/WalletSendScreen";
