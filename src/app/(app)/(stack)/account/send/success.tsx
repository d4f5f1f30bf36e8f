export { TransferSuccessScreen as default } from "@/features/transfers/send/TransferSuccessScreen";
