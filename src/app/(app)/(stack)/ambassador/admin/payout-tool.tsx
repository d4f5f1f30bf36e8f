export { PayoutToolPage as default } from "@/features/admin/payouts/PayoutToolPage";
