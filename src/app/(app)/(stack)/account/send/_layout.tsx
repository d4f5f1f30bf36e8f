export { TransferLayout as default } from "@/features/transfers/TransferLayout";
