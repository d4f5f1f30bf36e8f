export { TransactionDetailScreen as default } from "@/features/card/transactions/TransactionDetailScreen";
