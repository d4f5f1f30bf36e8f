export { OnramperSuccessScreen as default } from "@/features/ramp/status/purchaseScreens";
