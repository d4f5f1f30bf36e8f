export { OnramperWebViewScreen as default } from "@/features/ramp/widget/OnramperWebViewScreen";
