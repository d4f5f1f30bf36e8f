export { WithdrawalProcessingScreen as default } from "@/features/transfers/withdraw/WithdrawalProcessingScreen";
