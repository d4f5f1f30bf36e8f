export { WalletReceiveScreen as default } from "@/features/ramp/hubs/WalletReceiveScreen";
