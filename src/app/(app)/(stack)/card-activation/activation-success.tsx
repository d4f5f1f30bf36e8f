export { ActivationSuccess as default } from "@/features/card/activation/ActivationSuccess";
