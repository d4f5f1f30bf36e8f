export { CardTopUpScreen as default } from "@/features/card/funding/CardTopUpScreen";
