export { TransferProcessingScreen as default } from "@/features/transfers/send/TransferProcessingScreen";
