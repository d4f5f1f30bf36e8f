export { OnramperFailedScreen as default } from "@/features/ramp/status/purchaseScreens";
