export { OfframpPaymentScreen as default } from "@/features/ramp/sale/OfframpPaymentScreen";
