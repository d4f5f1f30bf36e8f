export { SetPinSuccessScreen as default } from "@/features/card/settings/SetPinScreens";
