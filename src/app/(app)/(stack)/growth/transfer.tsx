export { GrowthTransferScreen as default } from "@/features/accounts/growth/transfer/GrowthTransferScreen";
