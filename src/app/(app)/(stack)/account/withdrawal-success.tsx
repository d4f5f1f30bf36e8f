export { WithdrawalSuccessScreen as default } from "@/features/transfers/withdraw/WithdrawalSuccessScreen";
