export { CardWithdrawScreen as default } from "@/features/card/funding/CardWithdrawScreen";
