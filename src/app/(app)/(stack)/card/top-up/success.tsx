export { TopUpSuccessScreen as default } from "@/features/card/funding/FundingSuccessScreens";
