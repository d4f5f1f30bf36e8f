export { CameraCaptureScreen as default } from "@/features/card-application/pictures/CameraCaptureScreen";
