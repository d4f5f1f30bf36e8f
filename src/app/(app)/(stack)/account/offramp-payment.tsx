export { OfframpPaymentScreen as default } from "@/features/ramp/payout/OfframpPaymentScreen";
