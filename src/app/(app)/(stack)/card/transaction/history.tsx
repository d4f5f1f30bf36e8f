export { TransactionHistoryScreen as default } from "@/features/card/transactions/TransactionHistoryScreen";
