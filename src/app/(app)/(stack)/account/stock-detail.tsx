export { StockDetailScreen as default } from "@/features/accounts/stocks/StockDetailScreen";
