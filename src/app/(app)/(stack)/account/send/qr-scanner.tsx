export { TransferQRScannerScreen as default } from "@/features/transfers/qr/TransferQRScannerScreen";
export { getImagePickerAssetExtension } from "@/device/picturePicker";
