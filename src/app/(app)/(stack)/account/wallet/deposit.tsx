export { DepositScreen as default } from "@/features/ramp/hubs/DepositScreen";
