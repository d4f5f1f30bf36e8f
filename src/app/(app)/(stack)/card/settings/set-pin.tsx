export { SetPin as default } from "@/features/card/settings/SetPinScreens";
