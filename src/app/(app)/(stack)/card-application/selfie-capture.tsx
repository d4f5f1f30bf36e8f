export { SelfieCaptureScreen as default } from "@/features/card-application/pictures/SelfieCaptureScreen";
