export { TransferQRDisplayScreen as default } from "@/features/transfers/qr/TransferQRDisplayScreen";
