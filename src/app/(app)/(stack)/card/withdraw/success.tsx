export { WithdrawSuccessScreen as default } from "@/features/card/funding/FundingSuccessScreens";
