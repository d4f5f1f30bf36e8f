export { CardActivationLayout as default } from "@/features/card/layouts";
