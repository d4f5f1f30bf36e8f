export { WithdrawScreen as default } from "@/features/ramp/hubs/WithdrawScreen";
