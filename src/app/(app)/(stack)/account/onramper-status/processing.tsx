export { OnramperProcessingScreen as default } from "@/features/ramp/status/purchaseScreens";
